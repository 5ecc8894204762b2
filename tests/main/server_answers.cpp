/*
 * Asks a company's database questions in SQL and compares the answers as text. Each question
 * becomes a SELECT, whose fields are written out by their type. The message of a failure takes its
 * place before the rows, so a test can expect a refusal just like a value.
 */
#include "main/server_answers.h"

#include <QDate>
#include <QtEndian>

using namespace Qt::StringLiterals;

namespace {

QString textOf(const TField &field) {
    if (field.IsNull())
        return u"NULL"_s;
    switch (field.DataType()) {
    case TFieldType::String:
        return field.AsString();
    case TFieldType::Boolean:
        return QString::number(field.AsBoolean());
    case TFieldType::DateTime:
        // Day 0 is 1899-12-30 and the cast drops the time, so 2.75 gives 1900-01-01.
        return QDate(1899, 12, 30).addDays(qint64(field.AsDateTime())).toString(Qt::ISODate);
    default:
        return QString::number(field.AsFloat(), 'g', 10);
    }
}

} // namespace

void ServerAnswers::SetUp() {
    ConnectedModules::SetUp();
    connectCompany();
}

void ServerAnswers::expect(std::initializer_list<Answer> answers, bool common) {
    for (const auto &[question, expected] : answers) {
        QStringList rows;
        const QString failure = failureOf([&] {
            for (auto query = ParseSQL(u"SELECT "_s + question, common, 60); !query->Eof(); query->Next()) {
                QStringList values;
                for (const TField *field : query->Fields())
                    values += textOf(*field);
                rows += values.join(u'|');
            }
        });
        EXPECT_EQ(failure + rows.join(u"; "_s), expected.toString()) << question.toStdString();
    }
}

QString ServerAnswers::dayBuffer(const QList<int> &days) {
    QByteArray bytes(62, 0);
    // Each day takes two bytes, the low one first, so 5 becomes 0500. The list may hold 31 days at
    // most.
    for (qsizetype i = 0; i < days.size(); ++i)
        qToLittleEndian(qint16(days[i]), bytes.data() + 2 * i);
    return u"0x"_s + QString::fromLatin1(bytes.toHex());
}
