#include "foundation/translate.h"

#include "foundation/lib_general.h"
#include "foundation/session_databases.h"
#include "foundation/sql_helpers.h"
#include "foundation/translation_service.h"
#include "platform/system/exception.h"
#include "support/local_server.h"
#include "support/print_qstring.h"

using namespace Qt::StringLiterals;

namespace {

// Messages in English.
class Translate : public SessionDatabases {
protected:
    void addPhrases(const QString &form, const std::vector<std::pair<QString, Variant>> &phrases) {
        createCommonTable(u"LANGINIT_EN");
        for (const auto &[origin, native] : phrases)
            ExecQuery(
                u"INSERT INTO LANGINIT_EN (FORMNAME, ORIGIN, NATIVE) VALUES (:Form, :Origin, :Native)"_s,
                {{u"Form"_s, form}, {u"Origin"_s, origin}, {u"Native"_s, native}}, true, 60);
    }

    QScopedValueRollback<quint8> language{MainVar::mainLanguageIde, 1};
    QScopedValueRollback<bool> library{MainVar::mainDLL, true};
};

} // namespace

TEST_F(Translate, PutsMessagesTogetherFromPhrases) {
    addPhrases(u"frmError"_s, {{u"Brak"_s, u"No"},
                               {u"Brak dostępu"_s, u"No access"},
                               {u"tabeli"_s, u"table"},
                               {u"do"_s, u""},
                               {u"X"_s, {}}});
    addPhrases(u"frmInfo"_s, {{u"Brak"_s, u"None"}});
    const std::pair<QString, QString> cases[] = {
        {u"Brak dostępu do tabeli: X"_s, u"No access do table: X"_s}, // the longest phrase first
        {u"Brak, Brak"_s, u"No, Brak"_s},                             // only the first occurrence counts,
        {u"Braki Brak"_s, u"Braki Brak"_s},                           // and only as a whole word
    };
    for (const auto &[message, translation] : cases)
        EXPECT_EQ(TranslateKomunikat(message, MessageKind::Error), translation);
    EXPECT_EQ(TranslateKomunikat(u"Brak"_s, MessageKind::Info), u"None"_s);
    EXPECT_EQ(TranslateKomunikat(u"Brak"_s, MessageKind::Warning), u"Brak"_s);

    const QScopedValueRollback lastError(MainVar::mainLastError);
    EXPECT_THROW(Lib::RaiseException(u"Brak tabeli"_s), Exception);
    EXPECT_EQ(MainVar::mainLastError, u"No table"_s);
}

TEST_F(Translate, PhrasesStayOnlyWhenTheyCoverMoreThanHalf) {
    if (!IsInternetConnectedByLAN())
        GTEST_SKIP() << "without a network nothing else is tried";
    addPhrases(u"frmError"_s, {{u"Brak"_s, u"None"}});
    const QScopedValueRollback automatic(MainVar::mainAutoTranslate, true);
    EXPECT_EQ(TranslateKomunikat(u"Brak a"_s, MessageKind::Error), u"None a"_s);
    EXPECT_EQ(TranslateKomunikat(u"Brak ab"_s, MessageKind::Error), u"Brak ab"_s); // half of 7 counts as 4
}

TEST_F(Translate, KeepsAMessageThatCannotBeTranslated) {
    // The table of phrases is missing, then the database.
    EXPECT_EQ(TranslateKomunikat(u"Brak połączenia"_s, MessageKind::Error), u"Brak połączenia"_s);
    const QScopedValueRollback<TADOConnection *> unconnected(MainVar::mainBinConnection, nullptr);
    EXPECT_EQ(TranslateKomunikat(u"Brak połączenia"_s, MessageKind::Error), u"Brak połączenia"_s);
    const QScopedValueRollback automatic(MainVar::mainAutoTranslate, true);
    const QString longText(1001, u'a');
    EXPECT_EQ(TranslateKomunikat(longText, MessageKind::Error), longText);
    MainVar::mainLanguageIde = 0;
    EXPECT_EQ(TranslateKomunikat(u"Brak"_s, MessageKind::Error), u"Brak"_s);
}

TEST_F(Translate, LibraryModeAsksNoService) {
    EXPECT_EQ(TranslateText(u"Brak"_s, u"pl"_s, u"en"_s), u"Lack"_s);
    EXPECT_EQ(TranslateText(u"Plik źródlowy:"_s, u"pl"_s, u"en"_s), u"Source file:"_s);
    EXPECT_EQ(TranslateText(u"Brak"_s, u"pl"_s, u"de"_s), u"Brak"_s);
    EXPECT_EQ(TranslateText(u"Nowy <b> tekst"_s, u"pl"_s, u"en"_s), u"Nowy <b> tekst"_s);
    EXPECT_EQ(TranslateText(u"<a> <b>\r\nLp"_s, u"pl"_s, u"en"_s), u"a <b>\r\nItem\r\n"_s);
    EXPECT_EQ(TranslateText(QString(1001, u'a'), u"pl"_s, u"en"_s), QString(QChar::Nbsp));
}

TEST(BreakChars, DifferBeforeAndAfterAPhrase) {
    const QString text = u"a\n\r."_s;
    const bool first[] = {true, false, true, false, true, true},
               last[] = {true, false, false, true, true, true};
    for (int position = 0; position <= 5; ++position) {
        EXPECT_EQ(IsBreakCharFirst(text, position), first[position]) << position;
        EXPECT_EQ(IsBreakCharLast(text, position), last[position]) << position;
    }
}

TEST_F(Translate, OtherProgramsAskTheService) {
    QByteArray question, body, answer;
    const LocalServer service([&](Peer &peer) {
        question = peer.readLine();
        qsizetype size = 0;
        for (QByteArray line = peer.readLine(); !line.isEmpty(); line = peer.readLine()) {
            question += '\n' + line;
            if (line.toLower().startsWith("content-length:"))
                size = line.sliced(15).trimmed().toInt();
        }
        body = peer.read(size);
        peer.write("HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: " +
                   QByteArray::number(answer.size()) + "\r\n\r\n" + answer);
    });
    MainVar::mainDLL = false;
    const QScopedValueRollback address(MainVar::mainTranslateAddr,
                                       u"http://127.0.0.1:%1"_s.arg(service.port));
    const QScopedValueRollback key(MainVar::mainTranslateKey, u"0123"_s);

    answer = R"([{"translations":[{"text":"The PDF File Was Not Found","to":"en"}]}])";
    EXPECT_EQ(TranslateText(u"Nie ma &pliku \"PDF\""_s, u"pl"_s, u"en"_s), u"The PDF file was not found"_s);
    EXPECT_TRUE(question.startsWith("POST /translate?api-version=3.0&From=pl&To=en ")) << question.data();
    EXPECT_TRUE(question.contains("\nOcp-Apim-Subscription-Key: 0123")) << question.data();
    EXPECT_EQ(body, R"([{"Text":"Nie ma pliku \"PDF\""}])"_ba);

    answer = R"([{"translations":[{"text":"TranslateApiExceptionMethod: no"}]}])";
    EXPECT_EQ(TranslateText(u"Nie ma"_s, u"pl"_s, u"en"_s), QString());
    EXPECT_EQ(TranslateText(u"Nie\rma"_s, u"pl"_s, u"en"_s), QString());
    answer = R"({"error":{"code":401000}})";
    EXPECT_EQ(TranslateText(u"Nie ma"_s, u"pl"_s, u"en"_s), u"Nie ma"_s);

    EXPECT_EQ(translateByService(u"Nie ma"_s, {}, u"en"_s).text, u"Nie podano języka(-ów) do tłumaczenia."_s);
    MainVar::mainTranslateAddr = u"http://127.0.0.1:1"_s; // nobody listens there
    EXPECT_EQ(translateByService(u"Nie ma"_s, u"pl"_s, u"en"_s).text,
              u"Błąd podczas łączenia z serwisem tłumaczącym."_s);
    EXPECT_EQ(TranslateText(u"Nie ma"_s, u"pl"_s, u"en"_s), u"Nie ma"_s);
}
