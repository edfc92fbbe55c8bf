// The languages of the world, as far as phones name them.
#pragma once
#include <span>
#include <string_view>

enum class Language {  // stored by name
  Unknown, Afrikaans, Albanian, Arabic, Armenian, Azeri, Basque, Belarusian, Bosnian, Bulgarian, Catalan,
  ChineseSimplified, ChineseTraditional, Croatian, Czech, Danish, Divehi, Dutch, English, Estonian, Faroese,
  Filipino, Finnish, French, Frisian, Galician, Georgian, German, Greek, Gujarati, Hebrew, Hindi, Hungarian,
  Icelandic, Indonesian, Inuktitut, Irish, Italian, Japanese, Kannada, Kazakh, Kiswahili, Konkani, Korean,
  Kyrgyz, Latvian, Lithuanian, Luxembourgish, Macedonian, Malay, Maltese, Maori, Mapudungun, Marathi, Mohawk,
  Mongolian, Norwegian, Persian, Polish, Portuguese, Punjabi, Quechua, Romanian, Romansh, Russian, Sami,
  Sanskrit, Serbian, SesothoSaLeboa, Setswana, Slovak, Slovenian, Spanish, Swedish, Syriac, Tamil, Tatar,
  Telugu, Thai, Turkish, Ukrainian, Urdu, Uzbek, Vietnamese, Welsh, Xhosa, Zulu,
};

struct LanguageName {
  Language Id;
  std::string_view Code;     // names its folder in assets/texts; empty where we know none
  std::string_view Locales;  // of phones that speak it, with blanks between
};
// English first: it is what those get whose own language isn't there.
std::span<const LanguageName> AllLanguages();

// What a phone set to this locale ("de-AT") speaks; Unknown for one that isn't listed.
Language SystemLanguage(std::string_view locale);
// The language in which the game greets a player whose phone speaks `device`.
Language StartLanguage(Language device);
