#!/usr/bin/env python3
"""Writes the tables that follow a curve: units, prices, experience, levels, slots, boxes, bosses.

Change a number here, run it, and read what it does to a player's first hour: purchases, waiting and news in each minute.
"""
import json
import math
import os
import pathlib
import subprocess

TABLES = pathlib.Path(__file__).resolve().parent.parent / "assets" / "tables"
UNITS = 30    # levels of the ladder
LEVELS = 30   # of the player

# How much more each unit earns, costs and teaches than the one below it.
PROFIT, PRICE, EXPERIENCE = 2.1, 2.7, 1.55


def write(name, rows):
    lines = ",\n".join(json.dumps(row, separators=(",", ":")) for row in rows)
    (TABLES / f"{name}.json").write_text(f"[\n{lines}\n]\n")


def neat(number):
    """With two digits that count, as people write gifts."""
    return int(float(f"{number:.1e}"))


def unit(level):
    return {
        "Name": f"Unit.{level}",
        "Id": level,
        "Level": level,
        "Parameters": {"Speed": {"amount": 10 + (level - 1) / 2}, "Profit": {"amount": round(40 * PROFIT ** (level - 1))}},
        "Prices": [{"Type": 0, "Value": str(round(500 * PRICE ** (level - 1)))},
                   {"Type": 1, "Value": str(max(1, round(2 * 1.45 ** (level - 1))))}],
        "UpgradeLevel": min(level + 1, UNITS),
    }


def box(best):
    """A box holds a unit far below the best one, and ever further."""
    return max(1, best - 4 - max(0, best - 5) * 3 // 5)


def levels():
    """The first merges bring the first levels. In the second place, where units begin anew, a level comes between two of
    them; later ones take their time."""
    total, step = 0, 5.5
    for level in range(1, LEVELS + 1):
        yield {"Experience": str(total), "Level": level, "Reward": "" if level == 1 else str(neat(300 * 2.1 ** (level - 2)))}
        total += int(step)
        step *= 1.5 if level < 16 else 1.1 if level < 22 else 3.2


def shop(best):
    """Once a player has a fifth unit, one unit below it is free now and then; the two best are for zirn."""
    statuses = [{"Id": best - 3, "Type": 3}] if best >= 5 else []
    if best >= 6:
        statuses += [{"Id": best - 1, "Type": 2}, {"Id": best, "Type": 2}]
    return {"Id": best, "ItemStatuses": statuses}


ladder = range(1, UNITS + 1)
write("ItemsDatabase", map(unit, ladder))
write("UnitExperienceDatabase", ({"Level": l, "Experience": round(5 * EXPERIENCE ** (l - 1))} for l in ladder))
write("BoxesSettings", ({"MaxLevelUnit": l, "DropBox": box(l)} for l in ladder))
write("ShopDatabase", map(shop, ladder))
write("LevelsDatabase", levels())
write("CardsUpgradeDatabase", ({"Level": l, "Experience": neat(4 * 1.9 ** (l - 2)), "Rarities": [
    {"Rarity": rarity, "Science": neat(first * 1.8 ** (l - 2))} for rarity, first in enumerate((20, 50, 120))]} for l in range(2, 11)))
write("HangarsSettings", ({"Level": l, "MinimalAmount": min(l + 3, 7 + l // 3, 16), "MaximalAmount": 24} for l in range(1, LEVELS + 1)))


# A boss is fought with units from five to two levels below the one that opens its place: only there does a merge pay.
places = [place["Condition"] for place in json.loads((TABLES / "LevelLocationsDatabase.json").read_text())[1:]]
damage = {1: 1}
for l in ladder[1:]:
    in_fight = any(place - 5 < l <= place - 2 for place in places)
    damage[l] = math.ceil(damage[l - 1] * (2.2 if in_fight else 1.01))
write("UnitsDamageDatabase", ({"level": l, "damagePerSecond": damage[l]} for l in ladder))
bosses = json.loads((TABLES / "BossInfoDatabase.json").read_text())
write("BossInfoDatabase", (boss | {"hpBoss": neat(155 * damage[place - 2])} for boss, place in zip(bosses, places)))

tests = TABLES.parent.parent / "build" / "release" / "server_tests"
if tests.exists():  # ./test builds it
    subprocess.run([tests, "--gtest_filter=Pace.*", "--gtest_brief=1"], env=os.environ | {"STORY": "1"}, cwd=TABLES.parent.parent)
