/*
 * Builds the HTML links of a workflow mail, with the row, its masters and the step packed into a
 * token. workflowLinks reads the steps and makes one token for the row; linkTo takes a copy of it
 * for a step, adds that step's fields and texts and encodes the result. A call may also write to
 * DBASEINIT, when sharedWord finds no entry there.
 */
#include "tables/user_defined/workflow_links.h"

#include "foundation/lib_codes.h"
#include "foundation/mail/mail_text.h"
#include "foundation/main_var.h"
#include "platform/system/format_number.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"
#include "tables/user_defined/link_token.h"
#include "tables/user_defined/user_questions.h"

using namespace MainVar;
using namespace Qt::StringLiterals;
using namespace rado;

namespace {

constexpr int fieldsOfStep = 3;

// By this word the web application knows the links of its own installation. Both read it from the settings of
// the program (a text has type 4), where the first link puts it.
QString sharedWord() {
    constexpr int wordLength = 6;
    const QString setting =
        u"FROM DBASEINIT WHERE [X_IUSER]=0 AND [TYPE]=4 AND [SECTION]='WWW' AND [KEY]='Aut'"_s;
    // Runs again after the insert, so that the stored word counts and not the one generated here.
    // Sorting by X_I makes readers agree on one entry, should there be several.
    const auto read = [&] {
        return findValue(commonDatabase, u"SELECT [VALUE] %1 ORDER BY [X_I]"_s.arg(setting));
    };
    if (const auto known = read())
        return known->toString();
    // NOT EXISTS leaves alone a word that was stored since the first read. Replacing it would part
    // the setting from links that already carry it.
    changeRows(commonDatabase,
               u"INSERT INTO DBASEINIT ([X_IUSER],[TYPE],[SECTION],[KEY],[VALUE]) "
               u"SELECT 0,4,'WWW','Aut',:Word WHERE NOT EXISTS (SELECT 1 %1)"_s.arg(setting),
               {{u"Word"_s, RandomString().left(wordLength)}});
    return read().value_or(Variant()).toString(); // another program may have been quicker
}

// All above the row, the nearest first.
void FindMasterTables(const TDataSource *AMasterSource, LinkToken &token) {
    // A missing source, or a data set that isn't a RADOTable, gives null, and the token then gets
    // no masters.
    const auto *master = AMasterSource ? dynamic_cast<const RADOTable *>(AMasterSource->DataSet()) : nullptr;
    // For a row under an invoice under a customer, the invoice gets Mat1 and Mai1, the customer
    // Mat2 and Mai2.
    for (int level = 1; master; master = master->MasterTable(), ++level) {
        const QString number = QString::number(level);
        token.add(u"Mat"_s + number, master->_OutTableName);
        token.add(u"Mai"_s + number, master->FieldByName(master->PrimaryKeyField).AsString());
        if (master->_OutTableName == u"PRACOWNICY") {
            // Unlike a number, a login can be chosen so that it scrambles into an item of its own.
            token.add(u"Pra"_s, CodeString(master->FieldByName(u"Login").AsString()));
            token.addScrambled(u"Pri"_s, master->FieldByName(u"X_I").AsString());
        }
    }
}

LinkToken tokenOfRow(const RADOTable &table, const TDataSet &action, const Variant &rowKey) {
    LinkToken token;
    token.addScrambled(u"Aut"_s, sharedWord());
    token.add(u"Fir"_s, QString::number(mainFirmaIde));
    token.add(u"Tab"_s, action[u"Tabela"].AsString());
    token.add(u"Ide"_s, rowKey.toString());
    if (!table.VirtualDetail2Field.isEmpty())
        token.add(u"Id2"_s, table.FieldByName(table.VirtualDetail2Field).AsString());
    // FindField rather than FieldByName, as a table may lack this field; the token then has no
    // XF6.
    if (const TField *changed = table.FindField(u"X_F6DataCzas"))
        token.addScrambled(u"XF6"_s, floatToStr(changed->AsDateTime()));
    // A virtual master source takes precedence over the ordinary one.
    FindMasterTables(table.VirtualMasterSource ? table.VirtualMasterSource : table.MasterSource(), token);
    return token;
}

// The token comes by value, so what one step adds doesn't reach the next. userText gets no failure
// handler here, so a SELECT that fails goes into the link as text and the mail is still made.
QString linkTo(RADOTable &table, const TDataSet &step, LinkToken token, bool isPlainText) {
    const auto said = [&](QStringView column) {
        return userText(table, step.FieldByName(column).AsString());
    };
    token.add(u"Act"_s, step[u"X_I"].AsString());
    // An empty place is skipped without renumbering: with Pole_1 and Pole_3 filled, the token gets
    // Pol1, Val1, Pol3 and Val3.
    for (int n = 1; n <= fieldsOfStep; ++n) {
        const QString number = QString::number(n), field = step.FieldByName(u"Pole_"_s + number).AsString();
        if (field.isEmpty())
            continue;
        token.add(u"Pol"_s + number, field);
        token.add(u"Val"_s + number, said(u"Wartosc_"_s + number));
    }
    token.add(u"Kom"_s, said(u"Komunikat"));
    // Default arguments don't apply when the function is chosen by an expression, so the empty
    // handler is passed here.
    const QString text = (isPlainText ? userText : userHtml)(table, step[u"Tresc"].AsString(), {});
    // One call of arg fills the three places together, so a "%2" that occurs in the text isn't
    // taken for a place.
    return u"\r\n%1 <A HREF=\"%2\"><B>%3</B></A>"_s.arg(text, answerLink(token.encoded()),
                                                        step[u"Nazwa"].AsString());
}

} // namespace

QString workflowLinks(RADOTable &table, const TDataSet &action, bool Bin, const Variant &rowKey) {
    const auto steps =
        selectRows(WhichDatabase(Bin),
                   u"SELECT * FROM POZOBIEGDOK WITH (NOLOCK) WHERE [X_IAction]=:Action ORDER BY [X_I]"_s,
                   {{u"Action"_s, action[u"X_I"].Value()}});
    // Made before the loop, so the shared word and the masters are read once for all steps.
    const LinkToken row = tokenOfRow(table, action, rowKey);
    QString links;
    for (; !steps->Eof(); steps->Next())
        if (!steps->FieldByName(u"Nazwa").AsString().isEmpty())
            links += linkTo(table, *steps, row, valueIn(action, u"SMS").toBool());
    return links;
}
