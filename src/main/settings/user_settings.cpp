#include "main/settings/user_settings.h"

#include "foundation/main_var.h"
#include "main/data.h"
#include "main/rights/rights_keeper.h"
#include "tables/description/upkeep.h"
#include "tables/rado_edit_support.h"
#include "tables/rows_by_sql.h"

#include <QScopeGuard>

using namespace Qt::StringLiterals;
using MainVar::mainUserIde;

namespace {

constexpr int mostMemoPieces = 100;

QString pieceKey(const QString &Ident, int number) { return Ident + u"_#"_s + QString::number(number); }

bool goToKey(RADOTable &section, const QString &Ident) { return section.Locate(u"KEY"_s, Ident); }
bool hasType(const RADOTable &row, TIniType type) { return row[u"TYPE"].AsInteger() == type; }
QString storedText(const RADOTable &row) { return row[u"VALUE"].AsString(); }

// Once it has ended the settings are read again: a rollback brings back what they were before.
void forgetAfterTransaction(const RADOTable &settings) {
    TADOConnection *connection = settings.Connection();
    if (!connection || !connection->InTransaction())
        return;
    connection->afterTransaction(u"user settings"_s, [](bool) {
        if (!DM)
            return;
        DM->ClearUserIniCache();
        if (TParam *section = DM->UserIniT->Parameters.FindParam(u"Section"))
            section->Value = {};
    });
}

} // namespace

UserSettings::UserSettings() {
    UserIniT->BeforeOpen = handler(this, &UserSettings::UserIniTBeforeOpen);
    UserIniT->BeforePost = [this](TDataSet &) {
        if (UserIniT[u"X_IUSER"].AsInteger() != mainUserIde && !keepsRights())
            throw Exception(u"Nie masz praw do ustawień innych użytkowników"_s);
    };
    UserIniT->InitializeParameters = [this](TDataSet &) {
        TParam &section = UserIniT->Parameters.ParamByName(u"Section");
        section.DataType = TFieldType::String;
        section.Value = u"";
    };
}

void UserSettings::UserIniTBeforeOpen() {
    const bool smallScope = UserIniT->FieldType(u"X_IUSER"_s) == TFieldType::SmallInt;
    if (smallScope || upkeep::isTooShort(*UserIniT, u"SECTION"))
        upkeep::withoutIndexes(*UserIniT, [&] {
            upkeep::widen(*UserIniT, u"SECTION");
            if (smallScope)
                upkeep::retype(*UserIniT, u"X_IUSER");
        });
    upkeep::widen(*UserIniT, u"KEY");
    UserIniT->DropSystemFields();
    UserIniT->PFilter = u"([X_IUSER]=%1) AND ([SECTION]=:Section)"_s.arg(mainUserIde);
}

bool UserSettings::FilterUserIniSection(const QString &Section) {
    if (!UserIniT->Active())
        return false;
    Variant &shown = UserIniT->Parameters.ParamByName(u"Section").Value;
    if (shown.toString() != Section) {
        // Set back when the rows could not be read: else those of the old section would pass for the new
        // one's.
        auto undo = qScopeGuard([&shown, before = shown] { shown = before; });
        shown = Section;
        UserIniT->Requery();
        undo.dismiss();
    }
    return true;
}

Variant UserSettings::readUserValue(const QString &Section, const QString &Ident, TIniType type,
                                    const Variant &Default) {
    if (!UserIniT->Active())
        return Default;
    if (const auto known = cache.find({Section, Ident}); known != cache.end() && known->second.type == type)
        return known->second.value;
    FilterUserIniSection(Section);
    if (!goToKey(*UserIniT, Ident) || !hasType(*UserIniT, type))
        return Default;
    const std::optional<Variant> stored = settingValue(storedText(*UserIniT), type);
    const Variant value = stored.value_or(Default);
    if (type != itTime && (stored || type == itInteger))
        cache[{Section, Ident}] = {type, value};
    return value;
}

void UserSettings::writeUserValue(const QString &Section, const QString &Ident, TIniType type,
                                  const Variant &Value) {
    const QString text = settingText(Value, type);
    // What is too long to be stored is remembered whole, so it may differ where the stored text doesn't.
    if ((WriteUserIniCommon(Section, Ident, text, type) || text.size() > settingLength) && type != itTime)
        cache[{Section, Ident}] = {type, Value};
}

bool UserSettings::WriteUserIniCommon(const QString &Section, const QString &Ident, const QString &Value,
                                      TIniType _Type) {
    if (!FilterUserIniSection(Section))
        return false;
    forgetAfterTransaction(*UserIniT);
    const auto quiet = rado::eventsOff(*UserIniT);
    const QString text = Value.left(settingLength);
    if (!goToKey(*UserIniT, Ident)) {
        UserIniT->Insert();
        UserIniT[u"X_IUSER"].SetAsInteger(mainUserIde);
        UserIniT[u"TYPE"].SetAsInteger(_Type);
        UserIniT[u"SECTION"].SetAsString(Section);
        UserIniT[u"KEY"].SetAsString(Ident);
        UserIniT[u"VALUE"].SetAsString(text);
        UserIniT->Post();
    } else if (storedText(*UserIniT) != text || !hasType(*UserIniT, _Type)) {
        changeUncounted(commonDatabase,
                        u"update DBASEINIT set [TYPE]=:Type, [VALUE]=:Value "
                        u"where [X_IUSER]=:User and [SECTION]=:Section and [KEY]=:Key"_s,
                        {{u"Type"_s, int(_Type)},
                         {u"Value"_s, text},
                         {u"User"_s, mainUserIde},
                         {u"Section"_s, Section},
                         {u"Key"_s, Ident}});
        UserIniT->Requery();
    } else {
        return false;
    }
    cache.erase({Section, Ident});
    return true;
}

QString UserSettings::ReadUserIniMemo(const QString &Section, const QString &Ident, const QString &Default) {
    if (!FilterUserIniSection(Section))
        return Default;
    QStringList pieces;
    for (int n = 1; n <= mostMemoPieces && goToKey(*UserIniT, pieceKey(Ident, n)); ++n)
        if (hasType(*UserIniT, itMemo))
            pieces += storedText(*UserIniT);
    return settingValue(pieces.isEmpty() ? Default : pieces.join(u""), itMemo)->toString();
}

void UserSettings::WriteUserIniMemo(const QString &Section, const QString &Ident, const QString &Value) {
    if (!FilterUserIniSection(Section))
        return;
    const QString text = settingText(Value, itMemo);
    int n = 1;
    for (qsizetype done = 0; done < text.size(); done += settingLength)
        WriteUserIniCommon(Section, pieceKey(Ident, n++), text.mid(done, settingLength), itMemo);
    for (; n <= mostMemoPieces && goToKey(*UserIniT, pieceKey(Ident, n)); ++n)
        UserIniT->Delete();
}

bool UserSettings::ExistsUserIniKey(const QString &Section, const QString &Ident) {
    return FilterUserIniSection(Section) &&
           UserIniT->Locate(u"X_IUSER;SECTION;KEY"_s, Variant::Array{mainUserIde, Section, Ident});
}

bool UserSettings::UserIniSectionExists(const QString &Section) {
    return FilterUserIniSection(Section) && !UserIniT->IsEmpty();
}

void UserSettings::ReadUserIniSection(const QString &Section, QStringList &Keys, QStringList &Values) {
    Keys.clear();
    Values.clear();
    if (!FilterUserIniSection(Section))
        return;
    UserIniT->DisableControls();
    const auto showAgain = qScopeGuard([this] { UserIniT->EnableControls(); });
    const auto quiet = rado::eventsOff(*UserIniT);
    for (UserIniT->First(); !UserIniT->Eof(); UserIniT->Next()) {
        Keys += UserIniT[u"KEY"].AsString();
        Values += storedText(*UserIniT);
    }
}

void UserSettings::DeleteUserIniKey(const QString &Section, const QString &Ident) {
    if (FilterUserIniSection(Section) && goToKey(*UserIniT, Ident))
        UserIniT->Delete();
    cache.erase({Section, Ident});
}

void UserSettings::DeleteUserIniSection(const QString &Section) {
    if (!FilterUserIniSection(Section))
        return;
    forgetSection(Section);
    while (!UserIniT->IsEmpty())
        UserIniT->Delete();
}

void UserSettings::ChangeUserIniSection(const QString &Section_from, const QString &Section_to) {
    if (!UserIniT->Active())
        return;
    forgetSection(Section_from);
    forgetSection(Section_to);
    changeUncounted(commonDatabase,
                    u"update DBASEINIT set [SECTION]=:To where [X_IUSER]=:User and [SECTION]=:From"_s,
                    {{u"To"_s, Section_to}, {u"User"_s, mainUserIde}, {u"From"_s, Section_from}});
    UserIniT->Requery();
}

// The server tells sections apart without regard to letter case.
void UserSettings::forgetSection(const QString &Section) {
    std::erase_if(cache, [&](const auto &entry) {
        return entry.first.first.compare(Section, Qt::CaseInsensitive) == 0;
    });
}

void UserSettings::SetStringForAllUsers(const QString &Section, const QString &Key, const QString &Value) {
    constexpr int lastUser = 32;
    for (int user = 1; user <= lastUser; ++user) {
        const SqlParameters row = {{u"Value"_s, Value.left(settingLength)},
                                   {u"Section"_s, Section},
                                   {u"Key"_s, Key},
                                   {u"User"_s, user}};
        if (changeUncounted(commonDatabase,
                            u"UPDATE DBASEINIT SET [VALUE]=:Value "
                            u"WHERE [SECTION]=:Section AND [KEY]=:Key AND [X_IUSER]=:User"_s,
                            row) == 0)
            changeUncounted(commonDatabase,
                            u"INSERT INTO DBASEINIT ([X_IUSER], [SECTION], [KEY], [VALUE], [TYPE]) "
                            u"VALUES (:User, :Section, :Key, :Value, 4)"_s,
                            row);
    }
    cache.erase({Section, Key});
    if (UserIniT->Active())
        UserIniT->Requery();
}
