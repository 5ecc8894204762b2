#include "interface/host.h"

#include "platform/system/machine.h"
#include "support/test_data.h"

#include <QDir>
#include <QProcess>
#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {

constexpr struct {
    QStringView header, library;
} editions[] = {{u"dadeve10.h", u"libDADEve10.so"}, {u"dadeve.h", u"libDADEve.so"}};

QString headerFile(QStringView name) { return testData(u"../include/%1"_s.arg(name)); }

// What the program printed; it must end well.
QString outputOf(const QString &program, const QStringList &arguments) {
    QProcess process;
    process.setProcessChannelMode(QProcess::MergedChannels);
    process.start(program, arguments);
    const bool succeeded = process.waitForFinished() && process.exitCode() == 0;
    const QString output = QString::fromUtf8(process.readAll());
    EXPECT_TRUE(succeeded) << program.toStdString() << ": " << output.toStdString();
    return output;
}

QStringList matches(const QString &pattern, const QString &text) {
    QStringList found;
    for (const auto &match :
         QRegularExpression(pattern, QRegularExpression::MultilineOption).globalMatch(text))
        found += match.captured(1);
    return found;
}

} // namespace

TEST(PublicHeader, DeclaresExactlyWhatTheLibraryExports) {
    for (const auto &edition : editions) {
        QFile header(headerFile(edition.header));
        ASSERT_TRUE(header.open(QIODevice::ReadOnly));
        const QStringList declared =
            matches(uR"(^DADEVE_API [^(]*?(\w+)\()"_s, QString::fromUtf8(header.readAll()));
        const QString library = QFileInfo(programFile()).dir().filePath(edition.library.toString());
        const QStringList exported =
            matches(u"(\\S+)$"_s, outputOf(u"nm"_s, {u"-D"_s, u"--defined-only"_s, library}));

        EXPECT_FALSE(declared.isEmpty());
        for (const QString &name : declared)
            EXPECT_EQ(exported.count(name), 1) << name.toStdString() << " is declared, but not exported";
        for (const QString &name : exported)
            EXPECT_EQ(declared.count(name), 1) << name.toStdString() << " is exported, but not declared once";
    }
}

TEST(PublicHeader, IsPlainC) {
    for (const auto &edition : editions)
        outputOf(u"cc"_s, {u"-std=c99"_s, u"-pedantic"_s, u"-Wall"_s, u"-Wextra"_s, u"-Wstrict-prototypes"_s,
                           u"-Werror"_s, u"-fsyntax-only"_s, u"-xc"_s, headerFile(edition.header)});
}
