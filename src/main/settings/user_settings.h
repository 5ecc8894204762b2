#pragma once

#include "main/main_components.h"
#include "main/settings/setting_values.h"

#include <map>

// The settings of the logged-in user. What was read or written is remembered until the next login. While
// UserIniT is closed, readers give their default and writers do nothing.
class UserSettings : public virtual MainComponents {
public:
    UserSettings();

    QString ReadUserIniString(const QString &Section, const QString &Ident, const QString &Default) {
        return readUserValue(Section, Ident, itString, Default).toString();
    }
    int ReadUserIniInt(const QString &Section, const QString &Ident, int Default) {
        return readUserValue(Section, Ident, itInteger, Default).toInt();
    }
    bool ReadUserIniBool(const QString &Section, const QString &Ident, bool Default) {
        return readUserValue(Section, Ident, itBoolean, Default).toBool();
    }
    TDateTime ReadUserIniDate(const QString &Section, const QString &Ident, TDateTime Default) {
        return readUserValue(Section, Ident, itDate, DateTimeValue{Default}).toDateTime();
    }
    TDateTime ReadUserIniTime(const QString &Section, const QString &Ident, TDateTime Default) {
        return readUserValue(Section, Ident, itTime, DateTimeValue{Default}).toDateTime();
    }

    void WriteUserIniString(const QString &Section, const QString &Ident, const QString &Value) {
        writeUserValue(Section, Ident, itString, Value);
    }
    void WriteUserIniInt(const QString &Section, const QString &Ident, int Value) {
        writeUserValue(Section, Ident, itInteger, Value);
    }
    void WriteUserIniBool(const QString &Section, const QString &Ident, bool Value) {
        writeUserValue(Section, Ident, itBoolean, Value);
    }
    void WriteUserIniDate(const QString &Section, const QString &Ident, TDateTime Value) {
        writeUserValue(Section, Ident, itDate, DateTimeValue{Value});
    }
    void WriteUserIniTime(const QString &Section, const QString &Ident, TDateTime Value) {
        writeUserValue(Section, Ident, itTime, DateTimeValue{Value});
    }

    // Texts of any length, stored in pieces.
    QString ReadUserIniMemo(const QString &Section, const QString &Ident, const QString &Default);
    void WriteUserIniMemo(const QString &Section, const QString &Ident, const QString &Value);

    // True when a row was added or its text changed.
    bool WriteUserIniCommon(const QString &Section, const QString &Ident, const QString &Value,
                            TIniType _Type);

    bool ExistsUserIniKey(const QString &Section, const QString &Ident);
    bool UserIniSectionExists(const QString &Section);
    void ReadUserIniSection(const QString &Section, QStringList &Keys, QStringList &Values);
    void DeleteUserIniKey(const QString &Section, const QString &Ident);
    void DeleteUserIniSection(const QString &Section);
    void ChangeUserIniSection(const QString &Section_from, const QString &Section_to);

    // For the users 1 to 32, whether they exist or not.
    void SetStringForAllUsers(const QString &Section, const QString &Key, const QString &Value);

    bool FilterUserIniSection(const QString &Section); // false while UserIniT is closed
    void ClearUserIniCache() { cache.clear(); }

private:
    void UserIniTBeforeOpen();
    Variant readUserValue(const QString &Section, const QString &Ident, TIniType type,
                          const Variant &Default);
    void writeUserValue(const QString &Section, const QString &Ident, TIniType type, const Variant &Value);
    void forgetSection(const QString &Section);

    struct Remembered {
        TIniType type;
        Variant value;
    };
    std::map<std::pair<QString, QString>, Remembered> cache; // by section and key
};
