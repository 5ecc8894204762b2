#include "main/settings/shared_settings.h"

#include "foundation/main_var.h"
#include "foundation/sql_dialect.h"
#include "main/data.h"
#include "main/rights/rights_keeper.h"

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

// What X_IUSER holds beside the numbers of users: a base plus the kind, the user or the firm.
constexpr int systemScopes = 100, userPrintScopes = 100'000'000, firmTemplateScopes = 200'000'000;
constexpr int scopesOfOneBase = 100'000'000;

// Program settings that went through the server's procedure hold this in place of a quotation mark.
constexpr QChar storedQuotationMark(253);

const QString inSection = u" FROM DBASEINIT WHERE ([X_IUSER]=:Scope) AND ([SECTION]=:Section)"_s;
const QString underKey = inSection + u" AND ([KEY]=:Key)"_s;

SqlParameters section(int scope, const QString &Section) {
    return {{u"Scope"_s, scope}, {u"Section"_s, Section}};
}

SqlParameters key(int scope, const QString &Section, const QString &Ident, const SqlParameters &more = {}) {
    SqlParameters parameters = section(scope, Section);
    parameters.emplace_back(u"Key"_s, Ident);
    parameters.insert(parameters.end(), more.begin(), more.end());
    return parameters;
}

QString scopeLabel(int scope) {
    static constexpr QStringView kinds[] = {u"<MAKSYSINI>", u"<PRINTSYSINI>", u"<DOCSYSINI>"};
    if (scope == 0)
        return u"<PROGRAM>"_s;
    if (scope >= systemScopes + MAKSYSINI && scope <= systemScopes + DOCSYSINI)
        return kinds[scope - systemScopes - MAKSYSINI].toString();
    if (scope / scopesOfOneBase == userPrintScopes / scopesOfOneBase)
        return u"<PRINTSYSINI_%1>"_s.arg(scope - userPrintScopes);
    if (scope / scopesOfOneBase == firmTemplateScopes / scopesOfOneBase)
        return u"<MAKSYSINI_%1>"_s.arg(scope - firmTemplateScopes);
    return Lib::GetUserName(scope);
}

} // namespace

SharedSettings::SharedSettings() {
    UserInitAllT->OnCalcFields = handler(this, &SharedSettings::UserInitAllTCalcFields);
    UserInitAllT->BeforeOpen = [](TDataSet &) {
        if (!keepsRights()) // it shows the passwords of everybody's mail
            throw Exception(u"Nie masz praw do ustawień innych użytkowników"_s);
    };
}

void SharedSettings::UserInitAllTCalcFields() {
    const int scope = UserInitAllT[u"X_IUSER"].AsInteger();
    UserInitAllT[u"USER"].SetAsString(scopeLabel(scope));
}

int SharedSettings::scopeOf(int SysIde) const {
    if (SysIde == MAKSYSINI && DM->firmKeepsOwnDefinitions())
        return firmTemplateScopes + mainFirmaIde;
    if (SysIde == PRINTSYSINI && mainUserPrintParams)
        return userPrintScopes + mainUserIde;
    return systemScopes + SysIde;
}

void SharedSettings::CloseProgramIni() {
    ProgramIniQ->SetSQL({});
    ProgramIniQ->Parameters.Clear();
}

TADOQuery &SharedSettings::prepared(const QString &sql, const SqlParameters &parameters) {
    CloseProgramIni();
    ProgramIniQ->SetSQL(sql);
    for (const auto &[name, value] : parameters)
        if (TParam *parameter = ProgramIniQ->Parameters.FindParam(name))
            parameter->Value = value;
    return *ProgramIniQ;
}

QStringList SharedSettings::firstColumn(const QString &sql, const SqlParameters &parameters) {
    TADOQuery &rows = prepared(sql, parameters);
    QStringList texts;
    for (rows.Open(); !rows.Eof(); rows.Next())
        texts += rows.Fields().front()->AsString();
    return texts;
}

Variant SharedSettings::read(int scope, const QString &Section, const QString &Ident, TIniType type,
                             const Variant &Default) {
    if (!ProgramIniQ->Connection())
        return Default;
    const QString ofType = sqlDialect().can.typedSettings ? u" AND ([TYPE]=:Type)"_s : QString();
    QStringList found = firstColumn(u"SELECT [VALUE],[TYPE]"_s + underKey + ofType,
                                    key(scope, Section, Ident, {{u"Type"_s, int(type)}}));
    if (found.isEmpty())
        return Default;
    if (scope == programScope && type == itString)
        found.front().replace(storedQuotationMark, u'"');
    return settingValue(found.front(), type).value_or(Default);
}

void SharedSettings::write(int scope, const QString &Section, const QString &Ident, TIniType type,
                           const Variant &Value) {
    writeText(scope, Section, Ident, type, settingText(Value, type));
}

void SharedSettings::writeText(int scope, const QString &Section, const QString &Ident, TIniType type,
                               const QString &text) {
    if (!ProgramIniQ->Connection())
        return;
    QString stored = text.left(settingLength);
    // Only the reader of strings turns the mark back.
    if (UseStoredProc && scope == programScope && type == itString)
        stored.replace(u'"', storedQuotationMark);
    const SqlParameters row = key(scope, Section, Ident, {{u"Value"_s, stored}, {u"Type"_s, int(type)}});
    if (UseStoredProc) {
        const QString call =
            scope == programScope ? u"EXEC WriteProgramIni "_s : u"EXEC WriteSystemIni :Scope, "_s;
        prepared(call + u":Section, :Key, :Value, :Type"_s, row).ExecSQL();
        return;
    }
    TADOQuery &setting = prepared(u"SELECT *"_s + underKey, row);
    setting.Open();
    if (setting.IsEmpty()) {
        prepared(u"INSERT INTO DBASEINIT ([X_IUSER],[TYPE],[SECTION],[KEY],[VALUE]) "
                 u"VALUES (:Scope,:Type,:Section,:Key,:Value)"_s,
                 row)
            .ExecSQL();
        return;
    }
    // The server's procedure leaves a row for each type in which a setting was ever written.
    for (; !setting.Eof(); setting.Next())
        if (setting[u"VALUE"].AsString() != stored || setting[u"TYPE"].AsInteger() != type) {
            setting.Edit();
            setting[u"TYPE"].SetAsInteger(type);
            setting[u"VALUE"].SetAsString(stored);
            setting.Post();
        }
}

// "Firma_N" stays: a mark in there may say what was converted for all firms. Its closing dates stand in
// sections that begin with its number (ClosingDates::sectionInForce).
void SharedSettings::eraseSettingsOfFirm(int firm) {
    if (ProgramIniQ->Connection())
        prepared(u"DELETE FROM DBASEINIT WHERE [X_IUSER]=:Templates OR "
                 u"[X_IUSER]=:Program AND ([SECTION] LIKE :Own OR [SECTION] LIKE :Closed)"_s,
                 {{u"Templates"_s, firmTemplateScopes + firm},
                  {u"Program"_s, programScope},
                  {u"Own"_s, u"%/"_s + QString::number(firm)},
                  {u"Closed"_s, u"F%1Ewidencje%"_s.arg(firm)}})
            .ExecSQL();
}

void SharedSettings::copySettingsOfFirm(int original, int copy) {
    if (!ProgramIniQ->Connection())
        return;
    const QString insert = u"INSERT INTO DBASEINIT ([X_IUSER],[TYPE],[SECTION],[KEY],[VALUE]) SELECT "_s;
    prepared(insert + u":Copy,[TYPE],[SECTION],[KEY],[VALUE] FROM DBASEINIT WHERE [X_IUSER]=:Original"_s,
             {{u"Copy"_s, firmTemplateScopes + copy}, {u"Original"_s, firmTemplateScopes + original}})
        .ExecSQL();
    const QString end = u'/' + QString::number(original);
    prepared(insert + u"[X_IUSER],[TYPE],LEFT([SECTION],LEN([SECTION])-%1)+:End,[KEY],[VALUE] FROM DBASEINIT "
                      "WHERE [X_IUSER]=:Program AND [SECTION] LIKE :Own"_s.arg(end.size()),
             {{u"End"_s, u'/' + QString::number(copy)}, {u"Program"_s, programScope}, {u"Own"_s, u'%' + end}})
        .ExecSQL();
}

QStringList SharedSettings::keys(int scope, const QString &Section) {
    return firstColumn(u"SELECT [KEY]"_s + inSection, section(scope, Section));
}

QStringList SharedSettings::sections(int scope) {
    return firstColumn(u"SELECT DISTINCT [SECTION] FROM DBASEINIT WHERE ([X_IUSER]=:Scope)"_s,
                       {{u"Scope"_s, scope}});
}

void SharedSettings::eraseSection(int scope, const QString &Section) {
    prepared(u"DELETE"_s + inSection, section(scope, Section)).ExecSQL();
}

void SharedSettings::deleteKey(int scope, const QString &Section, const QString &Ident) {
    TADOQuery &setting = prepared(u"SELECT [TYPE]"_s + underKey, key(scope, Section, Ident));
    setting.Open();
    if (!setting.IsEmpty())
        setting.Delete();
}
