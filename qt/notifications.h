// Shows reminders on the desktop while the game runs, but none while the player has the game's window in front.
#pragma once
#include <QDBusConnection>
#include <QHash>
#include <QObject>
#include <QTimer>
#include <optional>

#include "engine/device/device.h"

class DesktopNotifications : public QObject, public Notifications {
  Q_OBJECT

 public:
  explicit DesktopNotifications(const QDBusConnection& desktop = QDBusConnection::sessionBus());
  void Schedule(const Notice& notice) override;
  Status StatusOf(int id) override;
  void Cancel(int id) override;
  void CancelAll() override;
  std::string OpenedWith() override { return std::exchange(opened_with_, {}); }

  // Shows the reminders that are due at `now` (unix ms). A timer calls this every few seconds.
  void Show(qint64 now);

 private Q_SLOTS:
  void Closed(uint shown, uint why);
  void Chosen(uint shown, const QString& action);

 private:
  struct Planned : Notice {
    bool is_due = false;
    uint shown = 0;  // the desktop's number for it; 0: not shown yet
  };
  int Find(uint shown) const;

  QDBusConnection desktop_;
  QHash<int, Planned> planned_;
  QTimer timer_;
  std::string opened_with_;
};
