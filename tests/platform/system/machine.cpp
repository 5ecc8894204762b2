/*
 * Checks that a version carried inside a program can be read back from its file, and that other
 * files, missing or damaged ones give an empty text. The last test asks the machine for its name
 * and a folder.
 */
#include "platform/system/machine.h"
#include "platform/system/file_version.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

#include <QFile>
#include <QTemporaryFile>

using namespace Qt::StringLiterals;

CARRIED_FILE_VERSION version[] = "3.1.4.15";

TEST(FileVersion, IsReadFromTheFile) {
    EXPECT_EQ(programFile(), libraryFile()); // the tests have the library's code built in
    EXPECT_EQ(fileVersion(programFile()), QString::fromLatin1(version));
    EXPECT_EQ(fileVersion(u"/bin/sh"_s), QString());
    EXPECT_EQ(fileVersion(u"/nowhere"_s), QString());
    // This source holds the version as plain text, which must not be enough.
    EXPECT_EQ(fileVersion(QString::fromLatin1(__FILE__)), QString());
}

TEST(FileVersion, SurvivesDamagedFiles) {
    QFile shell(u"/bin/sh"_s);
    ASSERT_TRUE(shell.open(QIODevice::ReadOnly));
    const QByteArray header = shell.read(64);
    // Keeps the first bytes of a real header and fills the rest with FF, which turns sizes and
    // offsets into huge numbers. With all 64 bytes kept, the offsets point past the end of the
    // file.
    for (qsizetype size = 1; size <= header.size(); ++size) {
        QTemporaryFile file;
        ASSERT_TRUE(file.open());
        file.write(header.first(size));
        file.write(QByteArray(header.size() - size, '\xff'));
        // The file is read again by its name, so the buffered bytes must be written first.
        file.flush();
        EXPECT_EQ(fileVersion(file.fileName()), QString());
    }
}

TEST(Machine, HasNames) {
    EXPECT_FALSE(computerName().isEmpty());
    EXPECT_EQ(computerName(), computerName().toUpper());
    EXPECT_TRUE(specialFolder(SpecialFolder::UserConfiguration).startsWith(u'/'));
}
