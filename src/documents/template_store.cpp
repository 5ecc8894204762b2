/*
 * Reads, writes, lists and deletes the templates in MAKIETY by SQL, and picks single settings out
 * of their first lines. The work goes past the MakT component, so each path first calls
 * MakeLocalTable itself, and a write or delete then refreshes the component if it is open. The Get
 * methods all go through valueOf and differ in the line they ask for and in what they return when
 * it is missing.
 */
#include "documents/template_store.h"

#include "documents/engine/utf16_file.h"
#include "foundation/my_lib_text.h"
#include "main/data.h"
#include "tables/description/upkeep.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

TemplateStore::TemplateStore() { MakT->BeforeOpen = handler(this, &TemplateStore::MakTBeforeOpen); }

// Runs when the component opens, and writeTemplate calls it directly because its SQL never opens
// the component. The column is thus converted before any text is written to it.
void TemplateStore::MakTBeforeOpen() {
    DM->MakeLocalTable(*MakT);
    if (MakT->FieldType(u"MAKIETA"_s) == TFieldType::Memo) // of an older database, with fewer letters
        upkeep::retype(*MakT, u"MAKIETA");
}

std::optional<QStringList> TemplateStore::readTemplate(const QString &name) {
    DM->MakeLocalTable(*MakT);
    const auto rows = selectRows(databaseOf(*MakT),
                                 u"SELECT [NAZWA],[MAKIETA] FROM MAKIETY WITH (NOLOCK) WHERE [NAZWA]=:Name"_s,
                                 {{u"Name"_s, name}});
    // Several rows can come back that differ only in letter case, so the exact one is picked here.
    // The stored name is trimmed before comparing but the wanted one isn't, so a name passed with
    // blanks around it finds nothing.
    for (const TDataSet &row : rows) // the server compares without letter case
        if (row.Fields().front()->AsString().trimmed() == name)
            return templateLines(row.Fields().back()->AsString());
    return std::nullopt;
}

void TemplateStore::writeTemplate(const QString &name, const QStringList &lines) {
    // A template that isn't stored differs from any lines, even from an empty list, so it is
    // inserted. Equal lines end the call without touching the table or the component.
    const auto stored = readTemplate(name);
    if (stored == lines)
        return;
    MakTBeforeOpen();
    changeRows(databaseOf(*MakT),
               stored ? u"UPDATE MAKIETY SET [MAKIETA]=:Text WHERE [NAZWA]=:Name"_s
                      : u"INSERT INTO MAKIETY ([MAKIETA],[NAZWA]) VALUES (:Text,:Name)"_s,
               {{u"Text"_s, templateText(lines)}, {u"Name"_s, name}});
    changed();
}

void TemplateStore::deleteTemplate(const QString &name) {
    DM->MakeLocalTable(*MakT);
    if (changeRows(databaseOf(*MakT), u"DELETE FROM MAKIETY WHERE [NAZWA]=:Name"_s, {{u"Name"_s, name}}) > 0)
        changed();
}

// Who has the table open sees what is stored, whichever way it came there.
void TemplateStore::changed() {
    if (MakT->Active() && !MakT->Reopen()) // the firm may keep its templates elsewhere now
        MakT->_Requery(false, false, false);
}

QStringList TemplateStore::templatesOf(int document) {
    return templatesBeginningWith(templateNumber(document));
}

// Comparing with LEFT instead of LIKE makes a percent sign or an underscore in the start count as
// an ordinary character.
QStringList TemplateStore::templatesBeginningWith(const QString &start) {
    DM->MakeLocalTable(*MakT);
    QStringList names;
    // From the 117th character on a template has the document's name, and then its own description.
    const auto rows =
        selectRows(databaseOf(*MakT),
                   u"SELECT [NAZWA] FROM MAKIETY WITH (NOLOCK) WHERE LEFT([NAZWA],LEN(:Start))=:Start "
                   "ORDER BY SUBSTRING([MAKIETA],117,100),[NAZWA]"_s,
                   {{u"Start"_s, start}});
    for (const TDataSet &row : rows)
        names += row.Fields().front()->AsString();
    return names;
}

// --- Single values

std::optional<QString> TemplateStore::valueOf(const QString &name, ConfigLine line, bool isFile) {
    if (isFile)
        return configValue(readUtf16File(name), line);
    DM->MakeLocalTable(*MakT);
    const auto text =
        findValue(databaseOf(*MakT), u"SELECT [MAKIETA] FROM MAKIETY WITH (NOLOCK) WHERE [NAZWA]=:Name"_s,
                  {{u"Name"_s, withoutFolder(name)}});
    // A missing template and a missing line both end as nullopt, so the callers need one default
    // for the two cases.
    return text ? configValue(templateLines(text->toString()), line) : std::nullopt;
}

QString TemplateStore::GetNazwa(const QString &FileName, bool FMode) {
    return valueOf(FileName, ConfigLine::name, FMode).value_or(QString());
}

QString TemplateStore::GetOpis(const QString &FileName, bool FMode) {
    return valueOf(FileName, ConfigLine::description, FMode).value_or(QString());
}

QString TemplateStore::GetWJakichOknach(const QString &FileName) {
    return valueOf(FileName, ConfigLine::windows).value_or(QString());
}

bool TemplateStore::GetMenuPrint(const QString &FileName, bool FMode) {
    const bool byTemplate = StrToBool(valueOf(FileName, ConfigLine::printMenu, FMode).value_or(QString()));
    // The template's own value is just the default here: a setting stored under the template's
    // name without its folder takes precedence.
    return DM->ReadLocalDefProgramIniBool(u"DrukMakiety"_s, withoutFolder(FileName), byTemplate);
}

QString TemplateStore::GetHeaderFooter(const QString &FileName) {
    return valueOf(FileName, ConfigLine::headerFooter).value_or(u"Tak"_s);
}

int TemplateStore::GetOtherFlag(const QString &FileName) {
    // Missing text and text that isn't a whole number both give 0.
    return valueOf(FileName, ConfigLine::other).value_or(QString()).trimmed().toInt();
}
