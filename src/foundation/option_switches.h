#pragma once

#include <QString>

#include <functional>
#include <span>
#include <variant>

// A global of MainVar that a setting decides.
struct OptionSwitch {
    std::variant<bool *, int *, QString *> target;
    const char16_t *key;
    int standard = 0; // taken when the setting is missing; texts are empty then
    const char16_t *section = u"Zaawansowane";
    const bool *onlyWith = nullptr;  // without this switch the option takes its standard value, unread
    const bool *keptWhile = nullptr; // with this switch the option keeps its value, unread
};

std::span<const OptionSwitch> programOptions();            // read after a user logged in
std::span<const OptionSwitch> optionsBeforeCompanyOpens(); // read before the company's database is connected
std::span<const OptionSwitch> optionsOnceCompanyIsOpen();  // read once it is

// How a setting is read: its section, its key and the value to give when it is missing, empty for a text.
struct OptionReader {
    std::function<bool(const QString &section, const QString &key, bool standard)> readFlag;
    std::function<int(const QString &section, const QString &key, int standard)> readNumber;
    std::function<QString(const QString &section, const QString &key)> readText;
};

void readOptions(std::span<const OptionSwitch> options, const OptionReader &settings);
