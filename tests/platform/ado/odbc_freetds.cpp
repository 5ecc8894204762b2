// The provider and FreeTDS against a server that speaks just enough of the protocol to give prepared answers.

#include "platform/ado/connection_string.h"
#include "platform/ado/odbc_settings.h"
#include "platform/ado/session.h"
#include "platform/system/exception.h"
#include "support/local_server.h"
#include "support/print_qstring.h"

#include <QtEndian>

#include <gtest/gtest.h>

#include <mutex>

using namespace Qt::StringLiterals;
using namespace ado;

namespace {

template <typename T>
QByteArray number(T value) {
    return {reinterpret_cast<const char *>(&value), sizeof value};
}
QByteArray wide(const QString &text) {
    return {reinterpret_cast<const char *>(text.utf16()), 2 * text.size()};
}
QByteArray token(char kind, const QByteArray &body) { return kind + number(quint16(body.size())) + body; }

enum Status : quint16 { last = 0, more = 1, failed = 2, counted = 0x10, cancelled = 0x20 };
QByteArray done(int status, qint64 count = 0) {
    return '\xfd' + number(quint16(status)) + number<quint16>(0xc5) + number(count);
}
QByteArray error(int code, const QString &words) {
    return token('\xaa',
                 number(code) + "\1\20" + number(quint16(words.size())) + wide(words) + QByteArray(6, 0));
}

struct WireColumn {
    QString name;
    QByteArray type, value;
    quint16 flags = 1; // nullable; 0x10: identity
};
QByteArray oneRow(const std::vector<WireColumn> &columns, int status = last) {
    QByteArray described = '\x81' + number(quint16(columns.size())), row = "\xd1";
    for (const WireColumn &column : columns) {
        described +=
            number(0) + number(column.flags) + column.type + char(column.name.size()) + wide(column.name);
        row += column.value;
    }
    return described + row + done(status | counted, 1);
}
WireColumn wholeNumber(const QString &name, int value) { return {name, "\x26\4", '\4' + number(value)}; }

const QByteArray polish = QByteArray::fromHex("1504d00000");
const QByteArray welcome =
    token('\xe3', "\7\5" + polish + '\0') +
    token('\xad', QByteArray::fromHex("0172090002") + '\1' + wide(u"S"_s) + QByteArray::fromHex("0f000000")) +
    done(last);

class WireServer {
public:
    // One answer for the login, then one for each request; to an empty one the server stays silent.
    explicit WireServer(QByteArrayList answers) : answers(std::move(answers)) {}

    std::unique_ptr<Session> open(const QString &settings = u"User ID=sa;Password=x"_s) const {
        return openSession(u"Provider=SQLOLEDB.1;Data Source=127.0.0.1,%1;"_s.arg(server.port) + settings, 5);
    }
    QByteArray request(int place) {
        const std::scoped_lock lock(mutex);
        return requests.value(place);
    }

private:
    void talk(Peer &peer) {
        QByteArray message;
        for (QByteArray head; (head = peer.read(8)).size() == 8;) {
            message += peer.read(qFromBigEndian<quint16>(head.constData() + 2) - 8);
            if (!(head[1] & 1))
                continue;
            if (const QByteArray answer = answerTo(head[0], std::exchange(message, {})); !answer.isEmpty())
                peer.write("\4\1" + number(qToBigEndian(quint16(answer.size() + 8))) + number(0) + answer);
        }
    }
    QByteArray answerTo(char kind, const QByteArray &message) {
        if (kind == 0x12) // before the login: "no encryption here"
            return QByteArray::fromHex("0100060001ff02");
        if (kind == 6)
            return done(cancelled);
        if (message.contains(wide(u"set textsize"_s)) || message.contains(wide(u"SET TEXTSIZE"_s)))
            return done(last);
        const std::scoped_lock lock(mutex);
        requests += message;
        return answers.value(requests.size() - 1, done(last));
    }

    std::mutex mutex;
    QByteArrayList answers, requests;
    LocalServer server{[this](Peer &peer) { talk(peer); }};
};

QString loginField(const QByteArray &login, int at, bool scrambled = false) {
    QByteArray bytes = login.mid(qFromLittleEndian<quint16>(login.constData() + at),
                                 2 * qFromLittleEndian<quint16>(login.constData() + at + 2));
    for (char &c : bytes)
        if (const auto plain = quint8(c ^ 0xa5); scrambled)
            c = char(plain << 4 | plain >> 4);
    return QString::fromUtf16(reinterpret_cast<const char16_t *>(bytes.constData()), bytes.size() / 2);
}

template <typename Action>
DatabaseError failureOf(Action action) {
    try {
        action();
    } catch (const DatabaseError &error) {
        return error;
    }
    return DatabaseError(u"no failure"_s);
}

TEST(FreeTds, TheDataSourceNamesHostInstanceAndPort) {
    const std::pair<const char16_t *, const char16_t *> cases[] = {
        {u"kadry", u"Server={kadry};Port={1433};"},
        {u"tcp:kadry\\SQL, 1500", u"Server={kadry};Port={1500};"},
        {u".\\SQLEXPRESS", u"Server={localhost\\SQLEXPRESS};Encryption=request;"},
        {u"(local);Integrated Security=SSPI;Password=x",
         u"{localhost};Port={1433};Encryption=request;Trusted_Connection=yes;"},
        {u"a;Use Encryption for Data=False;Use Encryption for Data=True", u"Encryption=require;"},
    };
    for (const auto &[source, expected] : cases) {
        const QString settings = odbcSettings(ConnectionString(u"Data Source=%1"_s.arg(source)));
        EXPECT_TRUE(settings.contains(QStringView(expected))) << settings.toStdString();
    }
}

TEST(FreeTds, NoValueBringsASettingOfItsOwn) {
    for (const QString &password : {u"Żółć"_s, u"{a;Database=other;x= "_s, u" a}}{ "_s, u""_s}) {
        WireServer server({welcome});
        server.open(
            u"User ID=%1;Password=%2;Initial Catalog=P_bin;Workstation ID=BIURO;Packet Size=8192"_s.arg(
                connectionValue(u"jan;"_s), connectionValue(password)));
        const QByteArray login = server.request(0);
        ASSERT_GT(login.size(), 72);
        EXPECT_EQ(qFromLittleEndian<int>(login.constData() + 8), 8192);
        EXPECT_EQ(loginField(login, 36), u"BIURO"_s);
        EXPECT_EQ(loginField(login, 40), u"jan;"_s);
        EXPECT_EQ(loginField(login, 44, true), password);
        EXPECT_EQ(loginField(login, 68), u"P_bin"_s);
    }
    EXPECT_THROW(odbcSettings(ConnectionString(u"Password='a};Database=other;x={'"_s)), DatabaseError);
}

TEST(FreeTds, AMissingServerIsToldFromARefusedLogin) {
    const QString missing = u"Serwer SQL nie istnieje lub odmówiono do niego dostępu"_s;
    const DatabaseError closedPort =
        failureOf([] { openSession(u"Data Source=127.0.0.1,1;User ID=sa;Password=secret"_s, 2); });
    EXPECT_TRUE(closedPort.message().contains(missing)) << closedPort.what();
    EXPECT_FALSE(closedPort.message().contains(u"secret"));

    WireServer refusing({error(18456, u"Login failed for user 'Łucja'."_s) + done(failed)});
    EXPECT_EQ(failureOf([&] { refusing.open(); }).message(), u"Login failed for user 'Łucja'."_s);

    WireServer plain({welcome});
    EXPECT_THROW(plain.open(u"User ID=sa;Password=secret;Use Encryption for Data=True"_s), DatabaseError);
    EXPECT_TRUE(plain.request(0).isEmpty());
}

TEST(FreeTds, ABatchGivesItsCountsAndTypedRows) {
    const QString memo = u"żółć€a"_s.repeated(3000);
    const QByteArray row = oneRow(
        {
            {u"X_I"_s, "\x38", number(7), 0x10},
            {u"Kwota"_s, "\x6e\x08", '\x08' + number(-1) + number(-1234)},
            {u"Od"_s, "\x6f\x08", '\x08' + number(2) + number(301)},
            {u"Imię"_s, "\xa7" + number<quint16>(10) + polish, number<quint16>(3) + "\xa3\xf3\x9f"},
            {u"W"_s, "\xe7" + number<quint16>(10) + polish, number<quint16>(0xffff)},
            {u"Opis"_s, "\xe7\xff\xff" + polish,
             number(qint64(2 * memo.size())) + number(int(2 * memo.size())) + wide(memo) + number(0)},
            {u"B"_s, "\x68\1", "\1\1"},
        },
        more);
    WireServer server(
        {welcome, done(more | counted, 0) + done(more) + done(more | counted, 3) + row + done(counted, 2)});
    const std::vector<Result> results = server.open()->execute(u"EXEC p"_s);

    ASSERT_TRUE(std::ranges::equal(results, std::array{0, 3, 1, 2}, {}, &Result::rowsAffected));
    const Columns &columns = results[2].columns;
    EXPECT_TRUE(std::ranges::equal(columns,
                                   std::array{Type::Int, Type::Money, Type::DateTime, Type::VarChar,
                                              Type::NVarChar, Type::NVarCharMax, Type::Bit},
                                   {}, &Column::type));
    EXPECT_TRUE(std::ranges::equal(columns, std::array{0, 0, 0, 10, 5, 0, 0}, {}, &Column::size));
    EXPECT_TRUE(columns[0].identity && !columns[0].nullable && !columns[1].identity && columns[1].nullable);
    EXPECT_EQ(columns[3].name, u"Imię"_s);
    const RowStore &values = *results[2].rows;
    EXPECT_EQ(values.integer(0, 1), -1234);
    EXPECT_EQ(values.integer(0, 2), 2 * serverTicksPerDay + 301);
    EXPECT_EQ(QString::fromUtf8(values.bytes(0, 3)), u"Łóź"_s);
    EXPECT_TRUE(values.isNull(0, 4));
    EXPECT_TRUE(QString::fromUtf8(values.bytes(0, 5)) == memo);
    EXPECT_EQ(values.integer(0, 6), 1);
}

TEST(FreeTds, OutputParametersComeBack) {
    WireServer server({welcome, oneRow({wholeNumber(u"dadeve_output0"_s, 42)})});
    Parameter parameters[] = {
        {.value = u"Żółć"_s}, {Type::Int, 0, true}, {.value = Variant::dateTime(45000.5)}};
    EXPECT_TRUE(server.open()->execute(u"EXEC GetNextI '?', ?, ? OUTPUT, ? -- end"_s, parameters).empty());
    EXPECT_EQ(parameters[1].value, Variant(42));
    for (const QString &part :
         {u"DECLARE @dadeve_output0 int = @P1; EXEC GetNextI '?', @P2,  @dadeve_output0  OUTPUT, @P3"_s,
          u"@P1 INT,@P2 NVARCHAR(4000),@P3 DATETIME"_s, u"Żółć"_s})
        EXPECT_TRUE(server.request(1).contains(wide(part))) << part.toStdString();
}

TEST(FreeTds, ErrorsAndTimeOutsLeaveTheSessionUsable) {
    const QByteArray duplicate = error(2627, u"Violation of PRIMARY KEY"_s) + done(more | failed);
    WireServer server({welcome,
                       done(last),
                       done(more | counted, 1) + duplicate + error(50000, u"Later"_s) + done(failed),
                       oneRow({wholeNumber({}, 0)}),
                       {},
                       oneRow({wholeNumber({}, 5)})});
    const std::unique_ptr<Session> session = server.open();
    session->begin();
    const DatabaseError first =
        failureOf([&] { session->execute(u"INSERT T VALUES (1) INSERT T VALUES (1)"_s); });
    EXPECT_EQ(first.nativeCode, 2627);
    EXPECT_EQ(first.message(), u"Violation of PRIMARY KEY"_s);
    EXPECT_FALSE(session->inTransaction()); // the server has said so
    EXPECT_EQ(
        failureOf([&] { session->execute(u"UPDATE T SET N = 1"_s, {}, {.timeoutSeconds = 1}); }).message(),
        u"Query timeout expired"_s);
    EXPECT_EQ(session->execute(u"SELECT 5"_s).at(0).rows->integer(0, 0), 5);
}

} // namespace
