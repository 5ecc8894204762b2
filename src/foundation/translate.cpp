/*
 * Translates Polish messages and report texts. TranslateKomunikat first swaps in phrases from a
 * language table in the common database, and turns to the online service only when these cover too
 * little, the setting allows it and there is a connection. TranslateText splits a text into lines,
 * and _TranslateText looks up each in the fixed list of report words before it asks the service.
 * Failures mostly fall back to the untranslated text, so that a message still reaches the user.
 */
#include "foundation/translate.h"

#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "foundation/message_windows.h"
#include "foundation/sql_helpers.h"
#include "foundation/translation_service.h"
#include "platform/ado/ado_query.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

struct Language {
    QStringView tableSuffix, serviceCode;
};
// The place in this table plus one is the language number in MainVar, where 0 means no
// translation. The order must therefore stay, and the constant english must match it.
constexpr Language languages[] = {
    {u"EN", u"en"}, {u"DE", u"de"}, {u"FR", u"fr"}, {u"RU", u"ru"}, {u"CZ", u"cs"}};
constexpr quint8 english = 1;

// Indexed by the message kind less one, so the order has to follow MessageKind and a kind of 0
// must not get here.
constexpr QStringView phraseForms[] = {u"frmInfo", u"frmWarning", u"frmError", u"frmConfirm", u"DetailErrF"};

struct Word {
    QStringView polish, english;
};
// The search minds letter case, colons and spaces at the end, which is why some texts stand here
// with both a large and a small first letter.
constexpr Word reportWords[] = {
    {u"Od działu:", u"From dept:"},
    {u"Do działu:", u"To dept:"},
    {u"od działu:", u"from dept:"},
    {u"do działu:", u"to dept:"},
    {u"Od oddziału:", u"From branch:"},
    {u"Do oddziału:", u"To branch:"},
    {u"Od zespołu:", u"From team:"},
    {u"Do zespołu:", u"To team:"},
    {u"Tylko osoby podświetlone", u"Only highlihted persons"},
    {u"Selekcja", u"Selection"},
    {u"Zawartość", u"Contents"},
    {u"Długość rekordów", u"Records length"},
    {u"Format daty", u"Date format"},
    {u"Standard polskich liter", u"Polish characters standard"},
    {u"ISO 8859", u"ISO 8859"},
    {u"Brak", u"Lack"},
    {u"Plik źródlowy:", u"Source file:"}, // keep the spelling: texts are found letter by letter
    {u"Nazwa arkusza", u"Sheet name"},
    {u"Data zawarcia umowy", u"Agreement date"},
    {u"Data rozpoczęcia", u"Begin date"},
    {u"Data zakończenia", u"Completion date"},
    {u"Do daty", u"To date"},
    {u"Format czasu", u"Time format"},
    {u"Od daty", u"From date"},
    {u"Okres", u"Period"},
    {u"od daty wypłaty:", u"from payment date:"},
    {u"do daty wypłaty:", u"to payment date:"},
    {u"od rejestru:", u"from register:"},
    {u"do rejestru:", u"to register:"},
    {u"Od rejestru", u"From register"},
    {u"Do rejestru", u"To register"},
    {u"okresu wynagrodzeń", u"remuneration period"},
    {u"Tylko listy podświetlone", u"Only highlighted lists"},
    {u"Nazwa", u"Name"},
    {u"Numer", u"Number"},
    {u"Segregacja według ", u"Order by"},
    {u"Lp", u"Item"},
};

bool isBreak(const QString &text, int position, QChar lineBreak) {
    static constexpr QStringView breaks = u" !\"'(),-.:;<>?[]{}\u02D9";
    // Positions count from 1. One outside the text is a break, so a phrase may begin or end the
    // message.
    if (position < 1 || position > text.size())
        return true;
    const QChar c = text[position - 1];
    return c == lineBreak || breaks.contains(c);
}

struct PhraseTranslation {
    QString text;
    qsizetype translated = 0; // characters that came from phrases
};

// The longest phrases go first, so that a short one can't break up a longer one. Only the first occurrence of
// a phrase is looked at.
PhraseTranslation translatePhrases(const QString &message, int language, MessageKind kind) {
    // Phrases without a translation are left out, as they would otherwise erase the text they
    // match. Lengths are cut at 250, so longer phrases count as equally long.
    const auto phrases = ParseSQL(
        u"SELECT [ORIGIN],[NATIVE],LEN(SUBSTRING([ORIGIN],1,250)) AS [ORIGINLENGTH] FROM %1"
        u" WHERE [FORMNAME]=:Form AND LEN(SUBSTRING([NATIVE],1,250))>0 ORDER BY [ORIGINLENGTH]"_s.arg(
            languageTable(language)),
        {{u"Form"_s, phraseForms[int(kind) - 1].toString()}}, commonDatabase, 60);
    PhraseTranslation result{message};
    if (!phrases->Active())
        return result;
    // The rows come shortest first and are read from the last one back.
    for (phrases->Last(); !phrases->Bof(); phrases->Prior()) {
        const QString origin = phrases->FieldByName(u"ORIGIN").AsString();
        const QString native = phrases->FieldByName(u"NATIVE").AsString();
        const int found = origin.isEmpty() ? -1 : int(result.text.indexOf(origin));
        // The index counts from 0, the break tests from 1. For "Brak" in "xx: Brak." found is 4,
        // so the tests look at position 4, the space, and at 4 + 1 + 4 = 9, the full stop.
        if (found < 0 || !IsBreakCharFirst(result.text, found) ||
            !IsBreakCharLast(result.text, found + 1 + int(origin.size())))
            continue;
        // Shorter phrases are then searched in the changed text, so they can also match inside a
        // translation already put in.
        result.text.replace(found, origin.size(), native);
        result.translated += native.size();
    }
    return result;
}

QString withoutFirst(QString text, QChar c) {
    const qsizetype found = text.indexOf(c);
    return found < 0 ? text : text.remove(found, 1);
}

// The service capitalises words as in a heading. Words written wholly in capitals stay.
QString inSentenceCase(QString text) {
    const auto isCapital = [](QChar c) { return c >= u'A' && c <= u'Z'; };
    const auto isSmall = [](QChar c) { return c >= u'a' && c <= u'z'; };
    // "Begin Date Of PIT" becomes "Begin date of PIT": P stays because a capital follows it. A
    // single capital is lowered only as the last character of the text.
    for (qsizetype i = 2; i < text.size(); ++i)
        if (text[i - 1] == u' ' && isCapital(text[i]) && (i + 1 == text.size() || isSmall(text[i + 1])))
            text[i] = text[i].toLower();
    return text;
}

// Takes the first line off the text. A line ends at the first CR LF, without one at the first CR.
QString takeLine(QString &text) {
    qsizetype end = text.indexOf(u"\r\n"), breakLength = 2;
    // In "a\rb\r\nc" the first line is "a\rb", because a CR LF anywhere wins over an earlier lone
    // CR.
    if (end < 0) {
        end = text.indexOf(u'\r');
        breakLength = 1;
    }
    const QString line = end < 0 ? text : text.left(end);
    text = end < 0 ? QString() : text.mid(end + breakLength);
    return line;
}

// The service can deliver an error as if it were the translated text; it is known only by this
// beginning.
bool isServiceError(const QString &translation) {
    return translation.startsWith(u"TranslateApiExceptionMethod:");
}

} // namespace

// Lines end in CR LF, so a phrase that starts a line has LF before it, and one that ends a line
// has CR after it.
bool IsBreakCharFirst(const QString &text, int position) { return isBreak(text, position, u'\n'); }
bool IsBreakCharLast(const QString &text, int position) { return isBreak(text, position, u'\r'); }

// The number must be from 1 to 5; 5 gives LANGINIT_CZ.
QString languageTable(int language) { return u"LANGINIT_%1"_s.arg(languages[language - 1].tableSuffix); }

QString serviceCodeOf(int language) { return languages[language - 1].serviceCode.toString(); }

QString translatedByPhrases(const QString &message, int language, MessageKind kind) {
    return translatePhrases(message, language, kind).text;
}

QString TranslateKomunikat(const QString &message, MessageKind kind) {
    const int number = MainVar::mainLanguageIde;
    if (number == 0 || number > int(std::size(languages)))
        return message;
    const Language &language = languages[number - 1];
    // Starts as the message itself, so a database error leaves it whole with no characters
    // counted.
    PhraseTranslation phrases{message};
    try {
        phrases = translatePhrases(message, number, kind);
    } catch (const DatabaseError &) {
        // The message often tells of a failing database: it must not be lost over its own translation.
    }
    // Phrases suffice when they make up more than half of the message. Halves round to the even
    // number: 5 characters give a limit of 2, 7 give 4. The connection is tested last, only when
    // the service would really be asked.
    if (phrases.translated > std::nearbyint(message.size() / 2.0) || !MainVar::mainAutoTranslate ||
        !IsInternetConnectedByLAN())
        return phrases.text;
    // The service gets the original message, not the one with phrases put in, so that it isn't
    // handed a mix of languages.
    const QString translation = TranslateText(message, u"pl"_s, language.serviceCode.toString());
    return translation.trimmed().isEmpty() ? message : translation;
}

QString TranslateText(const QString &text, const QString &sourceLanguage, const QString &targetLanguage,
                      bool *hasFailed) {
    constexpr int longestText = 1000;
    // The non-breaking space is not an empty string, yet trimmed() removes it, so
    // TranslateKomunikat shows the original message for a text that is too long.
    if (text.size() > longestText)
        return QString(QChar::Nbsp);
    if (!text.contains(u'\r')) {
        const QString translation = _TranslateText(text, sourceLanguage, targetLanguage, hasFailed);
        return isServiceError(translation) ? QString() : translation;
    }
    // Each line gets CR LF, so the result ends with a break even if the text had none. A service
    // error in one line discards the lines done before it.
    QString rest = text, result;
    while (!rest.isEmpty()) {
        const QString line = withoutFirst(withoutFirst(takeLine(rest), u'<'), u'>');
        const QString translation = _TranslateText(line, sourceLanguage, targetLanguage, hasFailed);
        if (isServiceError(translation))
            return {};
        result += translation + u"\r\n"_s;
    }
    return result;
}

QString _TranslateText(const QString &line, const QString &sourceLanguage, const QString &targetLanguage,
                       bool *hasFailed) {
    const QString word = _TranslateBibl(line, sourceLanguage, targetLanguage);
    if (!word.isEmpty())
        return word;
    // Within a DLL the service is asked only if messageWindows() allows it.
    const bool isAsked = !MainVar::mainDLL || messageWindows();
    const ServiceAnswer answer =
        isAsked ? translateByService(withoutFirst(line, u'&'), sourceLanguage, targetLanguage)
                : ServiceAnswer();
    if (!answer.success) {
        // Only ever set to true, so one flag can gather the failures of several lines; the caller
        // must start it as false.
        if (hasFailed)
            *hasFailed = true;
        return line;
    }
    // The program's language decides here, not targetLanguage.
    return MainVar::mainLanguageIde == english ? inSentenceCase(answer.text) : answer.text;
}

// The source language is ignored, as the list is from Polish to English only. An empty result
// means that the text isn't listed.
QString _TranslateBibl(const QString &text, const QString &, const QString &targetLanguage) {
    if (targetLanguage != u"en")
        return {};
    const auto *word = std::ranges::find(reportWords, QStringView(text), &Word::polish);
    return word == std::end(reportWords) ? QString() : word->english.toString();
}
