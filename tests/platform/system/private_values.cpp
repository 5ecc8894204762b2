/*
 * Writes, replaces and removes a set of named values below a temporary configuration folder and
 * looks at the file that results.
 */
#include "platform/system/private_values.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

#include <QDirIterator>
#include <QFileInfo>
#include <QTemporaryDir>

using namespace Qt::StringLiterals;

TEST(PrivateValues, AreKeptForTheOwnerAlone) {
    const QTemporaryDir home;
    const QByteArray before = qgetenv("XDG_CONFIG_HOME");
    // Keeps the test away from the real settings of whoever runs it.
    qputenv("XDG_CONFIG_HOME", home.path().toUtf8());
    // Dots and both kinds of slashes must not lead out of the folder; the search below expects the
    // file inside it.
    const QString name = u"..\\Software/Program\\1"_s;
    // A scrambled password may hold any character, zero included.
    const QMap<QString, QString> values = {{u"User"_s, u"ŁOŚ"_s},
                                           {u"Password"_s, QString(u'a') + QChar(0) + u'\n'}};
    EXPECT_TRUE(readPrivateValues(name).isEmpty());
    EXPECT_TRUE(writePrivateValues(name, {{u"Old"_s, u"x"_s}}));
    // A second writing replaces the whole set, so "Old" must be gone.
    EXPECT_TRUE(writePrivateValues(name, values));
    EXPECT_EQ(readPrivateValues(name), values);

    QDirIterator files(home.path(), QDir::Files, QDirIterator::Subdirectories);
    EXPECT_EQ(QFileInfo(files.next()).permissions() & (QFile::ReadGroup | QFile::ReadOther),
              QFile::Permissions());
    // One file is expected, with nothing left over from the two writings.
    EXPECT_FALSE(files.hasNext());

    removePrivateValues(name);
    EXPECT_TRUE(readPrivateValues(name).isEmpty());
    qputenv("XDG_CONFIG_HOME", before);
}
