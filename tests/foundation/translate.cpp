#include "foundation/translate.h"

#include "foundation/main_var.h"
#include "platform/ado/ado_connection.h"
#include "support/local_server.h"
#include "support/print_qstring.h"
#include "support/recording_session.h"

#include <gtest/gtest.h>

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

// English messages; the phrase table holds what a test lays ready, shortest phrase first.
class Translate : public testing::Test {
protected:
    Translate() {
        common.OpenSession = [this](const QString &, int) { return server.open(); };
        common.Open();
    }

    QString translated(const QString &message, const std::vector<QStringList> &phrases) {
        server.answers = {textRows({u"ORIGIN"_s, u"NATIVE"_s}, phrases)};
        return TranslateKomunikat(message, MessageKind::Error);
    }

    RecordingServer server;
    TADOConnection common;
    QScopedValueRollback<TADOConnection *> bin{MainVar::mainBinConnection, &common};
    QScopedValueRollback<quint8> language{MainVar::mainLanguageIde, 1};
    QScopedValueRollback<bool> library{MainVar::mainDLL, true};
};

} // namespace

TEST_F(Translate, PutsMessagesTogetherFromPhrases) {
    const std::vector<QStringList> phrases = {
        {u"tabeli"_s, u"table"_s}, {u"Brak"_s, u"No"_s}, {u"Brak dostępu"_s, u"No access"_s}};
    EXPECT_EQ(translated(u"Brak dostępu do tabeli: X"_s, phrases), u"No access do table: X"_s);
    // Only the first occurrence counts, and only as whole words.
    EXPECT_EQ(translated(u"Brak, Brak"_s, phrases), u"No, Brak"_s);
    EXPECT_EQ(translated(u"Braki Brak"_s, phrases), u"Braki Brak"_s);
    EXPECT_TRUE(server.statements[0].text.contains(u"FROM LANGINIT_EN"));
    EXPECT_EQ(server.statements[0].parameters, std::vector<Variant>{u"frmError"_s});
}

TEST_F(Translate, KeepsAMessageThatCannotBeTranslated) {
    server.failing = true;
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
}
