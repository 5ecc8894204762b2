// What holds the sources together, read in them.

#include "support/print_qstring.h"
#include "support/project_sources.h"
#include "support/test_data.h"

#include <QFile>
#include <QHash>
#include <QRegularExpression>
#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace {

QString textOf(const QString &pathInProject) {
    QFile file(testData(u"../") + pathInProject);
    EXPECT_TRUE(file.open(QIODevice::ReadOnly)) << pathInProject.toStdString();
    return QString::fromUtf8(file.readAll());
}

// The rows of the architecture page, from the top: each folder of src/ with the number of its layer.
QHash<QString, int> layers() {
    static const QRegularExpression row(u"^\\| ([^|]+) \\|"_s, QRegularExpression::MultilineOption),
        folder(u"\\[(\\w+)\\]|`(\\w+)`"_s);
    QHash<QString, int> found;
    int layer = 0;
    for (const QRegularExpressionMatch &line : row.globalMatch(
             textOf(u"docs/architecture.md"_s).section(u"## Layers"_s, 1).section(u"\n## "_s, 0, 0))) {
        ++layer;
        for (const QRegularExpressionMatch &name : folder.globalMatch(line.captured(1)))
            found[name.captured(1) + name.captured(2)] = layer;
    }
    return found;
}

} // namespace

TEST(OrderOfSources, NoIncludePointsUpALayer) {
    static const QRegularExpression include(u"^#include \"(\\w+)/"_s, QRegularExpression::MultilineOption);
    const QHash<QString, int> layer = layers();
    for (const ProjectSource &source : projectSources()) {
        const QString folder = source.path.section(u'/', 1, 1);
        ASSERT_TRUE(layer.contains(folder))
            << folder.toStdString() << " has no layer on the architecture page";
        for (const QRegularExpressionMatch &used : include.globalMatch(source.text))
            EXPECT_GE(layer.value(used.captured(1)), layer[folder])
                << source.path.toStdString() << ':'
                << (lineOf(source.text, used.capturedStart()) + used.captured()).toStdString();
    }
}

TEST(OrderOfSources, RulesSendTheirSqlInOneWay) {
    static const QRegularExpression older(u"\\b(ExecQuery|ParseSQL)\\("_s);
    for (const ProjectSource &source : projectSources())
        if (!source.path.startsWith(u"src/foundation/") && source.path != u"src/tables/rows_by_sql.cpp")
            for (const QRegularExpressionMatch &found : older.globalMatch(source.text))
                ADD_FAILURE()
                    << source.path.toStdString() << ':'
                    << (lineOf(source.text, found.capturedStart()) + found.captured(1)).toStdString()
                    << " tells nobody of a change: take tables/rows_by_sql.h";
}

TEST(OrderOfSources, WindowsKnowEachMessageByItsOwnNumber) {
    static const QRegularExpression message(u"^    (\\w+) = (\\d+),"_s, QRegularExpression::MultilineOption);
    // Told to windows of different tables.
    const QSet<QString> shared = {u"filterRestoredMessage insuranceReadMessage"_s,
                                  u"newPositionMessage yearPostingMessage"_s};
    QHash<QString, QString> names;
    for (const QRegularExpressionMatch &found :
         message.globalMatch(textOf(u"src/foundation/window_message_numbers.h"_s))) {
        QString &former = names[found.captured(2)];
        const QString both = former + u' ' + found.captured(1);
        EXPECT_TRUE(former.isEmpty() || shared.contains(both)) << both.toStdString();
        former = found.captured(1);
    }
    EXPECT_FALSE(names.isEmpty());
    // A number that stands elsewhere may have another meaning here. Windows of our own have theirs in forms/.
    static const QRegularExpression elsewhere(u"\\w+Message = 1\\d\\d\\d\\b"_s);
    for (const ProjectSource &source : projectSources()) {
        if (source.path == u"src/foundation/window_message_numbers.h" ||
            source.path.startsWith(u"src/forms/"))
            continue;
        const QString found = elsewhere.match(source.text).captured();
        EXPECT_TRUE(found.isEmpty()) << source.path.toStdString() << ": " << found.toStdString();
    }
}
