/*
 * Keeps the translated texts of one form, read from a language's table into a map when the object
 * is made. find answers from that map alone; SaveLangControl adds to both table and map, asking
 * the translation service where allowed. Both reach a text through keyOf, in small letters, so a
 * change to that key must suit the rows already stored.
 */
#include "forms/form_texts.h"

#include "forms/wait_window.h"
#include "forms/x_form.h"
#include "foundation/edition.h"
#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "foundation/translate.h"
#include "platform/ado/ado_query.h"
#include "tables/rows_by_sql.h"

#include <QApplication>

using namespace Qt::StringLiterals;

FormTexts::FormTexts(const TXForm &form)
    : form(form.objectName()), table(languageTable(MainVar::mainLanguageIde)) {
    if (!isConnected(commonDatabase)) // a window before the login
        return;
    // Some texts are the same on every form.
    const auto rows =
        selectRows(commonDatabase,
                   u"SELECT [CONTROLNAME], [ORIGIN], [NATIVE], [DONTTRANS] FROM %1 WITH (NOLOCK) "
                   "WHERE [FORMNAME]='UserF' OR [FORMNAME]=:Form ORDER BY [DONTTRANS], [X_I]"_s.arg(table),
                   {{u"Form"_s, this->form}});
    // try_emplace keeps the first row of a key. By the sort order, a row without DONTTRANS wins
    // over one that has it, then the lowest X_I.
    for (const TDataSet &row : rows)
        texts.try_emplace(
            row[u"CONTROLNAME"].AsString().toLower(),
            Text{row[u"ORIGIN"].AsString(), row[u"NATIVE"].AsString(), row[u"DONTTRANS"].AsBoolean()});
}

// Defined here because deleting the wait window needs its full type, which the header only
// declares.
FormTexts::~FormTexts() = default;

QString FormTexts::keyOf(const QString &component) const {
    if (const auto otherKey = edition().translationKey)
        return otherKey(component, form);
    constexpr int longestName = 50;
    // "OkButton" on the form "Orders" becomes "OkButton_Orders". Only the component's part is cut,
    // so names that agree in their first 50 characters share a key.
    return component == u"LGrid" ? component : component.left(longestName) + u'_' + form;
}

const FormTexts::Text *FormTexts::find(const QString &component) const {
    const auto found = texts.find(keyOf(component).toLower());
    return found == texts.end() ? nullptr : &found->second;
}

bool FormTexts::mayTranslate() const {
    return MainVar::mainAutoTranslate && !hasFailed && IsInternetConnectedByLAN();
}

QString FormTexts::translation(const QString &text) {
    if (!waiting) {
        waiting = std::make_unique<TfrmXWait>(TfrmXWait::translation);
        waiting->show();
        // Lets the window paint before the call below holds up the thread; clicks and keys stay
        // queued until later.
        QApplication::processEvents(QEventLoop::ExcludeUserInputEvents);
    }
    const QString result = TranslateText(text, u"pl"_s, serviceCodeOf(MainVar::mainLanguageIde), &hasFailed);
    return hasFailed || result.trimmed().isEmpty() ? QString() : result;
}

void FormTexts::SaveLangControl(const QString &component, const QString &text) {
    const Text *const stored = find(component);
    // A text that is kept or already has a translation is final. A known one without a translation
    // is updated only if the service supplies one; an unknown one is inserted either way.
    if (component.isEmpty() || text.isEmpty() || (stored && (stored->isKept || !stored->native.isEmpty())))
        return;
    const bool asks = mayTranslate();
    if (stored && !asks)
        return;
    const QString native = asks ? translation(text) : QString(), key = keyOf(component);
    if (stored && native.isEmpty())
        return;
    SqlParameters row = {{u"Form"_s, form}, {u"Key"_s, key}, {u"Native"_s, native}};
    QString statement = u"UPDATE %1 SET [NATIVE]=:Native, [GOOGLED]=1 "
                        "WHERE [FORMNAME]=:Form AND [CONTROLNAME]=:Key"_s;
    if (!stored) {
        row.insert(row.end(), {{u"Origin"_s, text}, {u"Asked"_s, asks}});
        statement = u"INSERT INTO %1 ([FORMNAME], [CONTROLNAME], [ORIGIN], [NATIVE], [GOOGLED]) "
                    "VALUES (:Form, :Key, :Origin, :Native, :Asked)"_s;
    }
    try {
        // Only the table's name is put into the statement, as it can't be a parameter; the values
        // are bound.
        changeRows(commonDatabase, statement.arg(table), row);
    } catch (const DatabaseError &) { // the window is of use without its translation
    }
    // Done even when the write failed, so that find knows the text from now on.
    texts[key.toLower()] = {text, native};
}
