// A short, repeatable run of what fuzz/parser.cpp does without end.
#include "platform/sqlserver/syntax/parser.h"
#include "platform/system/exception.h"
#include "support/test_data.h"

#include <QDir>
#include <QRegularExpression>

#include <gtest/gtest.h>

#include <random>

using namespace Qt::StringLiterals;

namespace {

// The batches of the *.test files.
QStringList soundBatches() {
    // Takes the lines below a case's first line up to an empty line or "----". Cases of the kinds
    // "error" and "columns" don't match.
    static const QRegularExpression batch(uR"(^(?:statement|query|count).*\n((?:(?!----).+\n)+))"_s,
                                          QRegularExpression::MultilineOption);
    QStringList batches;
    for (const QFileInfo &entry : QDir(testData(u"platform/sqlserver")).entryInfoList({u"*.test"_s})) {
        QFile file(entry.filePath());
        EXPECT_TRUE(file.open(QIODevice::ReadOnly | QIODevice::Text));
        const QString cases = QString::fromUtf8(file.readAll());
        for (const QRegularExpressionMatch &match : batch.globalMatch(cases))
            batches << match.captured(1);
    }
    return batches;
}

TEST(Parser, DamagedTextsAreReadOrRefusedButNeverCrash) {
    const QStringList batches = soundBatches();
    ASSERT_FALSE(batches.isEmpty());
    // The fixed seed makes a failing run repeatable.
    std::mt19937 random(1);
    // The limit must not be 0; the pattern above captures at least one full line, so no batch is
    // empty.
    const auto below = [&](qsizetype limit) { return qsizetype(random() % size_t(limit)); };
    const auto anyBatch = [&] { return batches[below(batches.size())]; };

    for (int turn = 0; turn < 3000; ++turn) {
        QString text = anyBatch();
        const QString other = anyBatch();
        // Puts 0 to 11 characters of another batch in place of 0 to 11 of this one.
        text.replace(below(text.size()), below(12), other.mid(below(other.size()), below(12)));
        // Every third text is also cut off, anywhere from its start to its very end.
        if (turn % 3 == 0)
            text.truncate(below(text.size() + 1));
        try {
            sqlserver::syntax::parseBatch(text);
        } catch (const DatabaseError &error) {
            // A refusal must carry a server error number; an exception of another type fails the
            // test.
            EXPECT_NE(error.nativeCode, 0) << text.toStdString();
        }
    }
}

} // namespace
