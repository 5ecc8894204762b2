// Runs every *.test file of this folder, each on a new server, in its empty database "Test".
// One file alone: --gtest_filter=SqlFile.<name>
//
// A file is a list of cases with empty lines between them; a line that begins with "#" before a case is a
// comment. A case is a word, one batch of T-SQL and, below "----", what is expected of it:
//
//   statement    must succeed; expects nothing
//   query        the rows of all its results, a line each, "|" between the values; nothing: no rows
//   error        must fail with these words somewhere in the message; "error 207" checks the number too
//   count        the rows that each of its statements changed, a line each
//   columns      name and type of each column of its last result, a line each: NAZWA|varchar(30)
//   session B    no batch: the following cases run in the session of that name; the first one is A
//
// Values: NULL; 12.5 (money and floats in their shortest form); 0 and 1 for a bit; 0x01AB; 2024-05-01, with
// " 08:30:00" and ".003" where there are any; a text as it is, in '...' when it is empty or has outer blanks,
// control characters as \x00. Blanks around a "|" don't count.
//
// Values for the "?" of a batch follow the word: query 5 | 1.5 | 'text' | 0x01 | NULL | OUTPUT
// What comes back in the OUTPUT parameters (of type int) is a query's last row.

#include "platform/sqlserver/catalog/type_facts.h"
#include "platform/sqlserver/functions/moment_text.h"
#include "platform/system/exception.h"
#include "support/temporary_server.h"
#include "support/test_data.h"

#include <gtest/gtest.h>

#include <map>

using namespace Qt::StringLiterals;

namespace {

struct Case {
    int line = 0;
    QString kind, argument, batch;
    QStringList expected;
};

QStringList cellsOf(const QString &line) {
    QStringList cells = line.split(u'|');
    for (QString &cell : cells)
        cell = cell.trimmed();
    return cells;
}

QString comparable(QStringList lines) {
    for (QString &line : lines)
        line = cellsOf(line).join(u'|');
    return lines.join(u'\n');
}

std::vector<Case> readCases(const QString &path) {
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly | QIODevice::Text))
        throw Exception(file.errorString());
    const QStringList lines = QString::fromUtf8(file.readAll()).split(u'\n');
    std::vector<Case> cases;
    for (int at = 0; at < lines.size(); ++at) {
        if (lines[at].isEmpty() || lines[at].startsWith(u'#'))
            continue;
        Case next{
            .line = at + 1, .kind = lines[at].section(u' ', 0, 0), .argument = lines[at].section(u' ', 1)};
        QStringList body;
        while (++at < lines.size() && !lines[at].isEmpty())
            body += lines[at];
        const qsizetype rule = body.indexOf(u"----");
        next.batch = body.mid(0, rule).join(u'\n');
        next.expected = rule < 0 ? QStringList() : body.mid(rule + 1);
        cases.push_back(std::move(next));
    }
    return cases;
}

std::vector<ado::Parameter> parametersOf(const Case &test) {
    std::vector<ado::Parameter> parameters;
    if (test.kind == u"error" || test.argument.isEmpty())
        return parameters;
    for (const QString &cell : cellsOf(test.argument)) {
        ado::Parameter &parameter = parameters.emplace_back();
        if (cell == u"OUTPUT")
            parameter = {.type = ado::Type::Int, .output = true};
        else if (cell.startsWith(u'\''))
            parameter.value = cell.mid(1, cell.size() - 2);
        else if (cell.startsWith(u"0x"))
            parameter.value = QByteArray::fromHex(cell.mid(2).toLatin1());
        else if (cell != u"NULL")
            parameter.value = cell.contains(u'.') ? Variant(cell.toDouble()) : Variant(cell.toInt());
    }
    return parameters;
}

QString shownText(const QString &text) {
    QString shown;
    for (const QChar c : text)
        shown += c < u' ' ? u"\\x%1"_s.arg(int(c.unicode()), 2, 16, QChar(u'0')) : QString(c);
    return shown.isEmpty() || shown != shown.trimmed() ? u'\'' + shown + u'\'' : shown;
}

QString shownInteger(qint64 value, ado::Type type) {
    if (ado::isMoney(type))
        return Money::fromTenThousandths(value).toText();
    if (!ado::isMoment(type))
        return QString::number(value);
    return QString::fromLatin1(sqlserver::momentText(value, 121))
        .remove(u" 00:00:00.000"_s)
        .remove(u".000"_s);
}

QString shownValue(const ado::Result &result, qsizetype row, int column) {
    const ado::RowStore &rows = *result.rows;
    if (rows.isNull(row, column))
        return u"NULL"_s;
    switch (const ado::Type type = result.columns[column].type; ado::storageOf(type)) {
    case ado::Storage::Integer:
        return shownInteger(rows.integer(row, column), type);
    case ado::Storage::Real:
        return QString::number(rows.real(row, column), 'g', 15);
    case ado::Storage::Text:
        return shownText(QString::fromUtf8(rows.bytes(row, column)));
    case ado::Storage::Bytes:
        break;
    }
    return u"0x"_s + QString::fromLatin1(rows.bytes(row, column).toByteArray().toHex().toUpper());
}

QStringList shownRows(const std::vector<ado::Result> &results,
                      const std::vector<ado::Parameter> &parameters) {
    QStringList lines;
    for (const ado::Result &result : results)
        for (qsizetype row = 0; !result.columns.empty() && row < result.rows->rowCount(); ++row) {
            QStringList cells;
            for (int column = 0; column < std::ssize(result.columns); ++column)
                cells += shownValue(result, row, column);
            lines += cells.join(u'|');
        }
    QStringList outputs;
    for (const ado::Parameter &parameter : parameters)
        if (parameter.output)
            outputs += parameter.value.isNull() ? u"NULL"_s : parameter.value.toString();
    if (!outputs.isEmpty())
        lines += outputs.join(u'|');
    return lines;
}

// Runs the batch and answers in the form of the case's expected lines.
QStringList answerTo(const Case &test, ado::Session &session) {
    std::vector<ado::Parameter> parameters = parametersOf(test);
    const std::vector<ado::Result> results = session.execute(test.batch, parameters);
    QStringList lines;
    if (test.kind == u"query")
        return shownRows(results, parameters);
    if (test.kind == u"count") {
        for (const ado::Result &result : results)
            if (result.columns.empty() && result.rowsAffected >= 0)
                lines += QString::number(result.rowsAffected);
    } else if (test.kind == u"columns" && !results.empty()) {
        for (const ado::Column &column : results.back().columns)
            lines +=
                column.name + u'|' + sqlserver::declarationOf({.type = column.type, .size = column.size});
    } else if (test.kind != u"statement") {
        throw Exception(test.kind == u"error" ? u"no error"_s : u"no such kind of case, or no result"_s);
    }
    return lines;
}

// Empty when the case holds.
QString faultOf(const Case &test, ado::Session &session) {
    try {
        const QString answer = comparable(answerTo(test, session)), expected = comparable(test.expected);
        return answer == expected ? QString() : u"expected:\n%1\ngot:\n%2"_s.arg(expected, answer);
    } catch (const DatabaseError &error) {
        const bool meant = test.kind == u"error" && error.message().contains(test.expected.join(u' ')) &&
                           (test.argument.isEmpty() || test.argument.toInt() == error.nativeCode);
        return meant ? QString() : u"error %1: %2"_s.arg(error.nativeCode).arg(error.message());
    } catch (const Exception &error) {
        return error.message();
    }
}

class SqlFile : public testing::Test {
public:
    explicit SqlFile(QString path) : path(std::move(path)) {}

    void TestBody() override {
        const QString database = u"Test"_s;
        const TemporaryServer server({database});
        std::map<QString, std::unique_ptr<ado::Session>> sessions;
        QString current = u"A"_s;
        for (const Case &test : readCases(path)) {
            if (test.kind == u"session") {
                current = test.argument;
                continue;
            }
            if (!sessions[current])
                sessions[current] = server.open(database);
            if (const QString fault = faultOf(test, *sessions[current]); !fault.isEmpty())
                ADD_FAILURE_AT(qPrintable(path), test.line) << test.batch.toStdString() << '\n'
                                                            << fault.toStdString();
        }
    }

private:
    QString path;
};

const bool registered = [] {
    for (const QFileInfo &file : QDir(testData(u"platform/sqlserver")).entryInfoList({u"*.test"_s}))
        testing::RegisterTest("SqlFile", qPrintable(file.baseName()), nullptr, nullptr, __FILE__, __LINE__,
                              [path = file.filePath()] { return new SqlFile(path); });
    return true;
}();

} // namespace
