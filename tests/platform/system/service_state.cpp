/*
 * Puts a small script named systemctl first in PATH and checks which number each of its answers
 * becomes.
 */
#include "platform/system/service_state.h"
#include "platform/system/machine.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

#include <QFile>
#include <QTemporaryDir>

using namespace Qt::StringLiterals;

TEST(ServiceState, TranslatesTheManagersAnswer) {
    // A service manager of our own, which knows one service in each state.
    const QTemporaryDir folder;
    QFile manager(folder.filePath(u"systemctl"_s));
    ASSERT_TRUE(manager.open(QIODevice::WriteOnly));
    // The script insists on "--" before the service name and repeats that name as the active
    // state.
    manager.write("#!/bin/sh\n[ \"$3\" = -- ] || exit 1\n[ \"$4\" = unknown ] && echo LoadState=not-found || "
                  "echo LoadState=loaded\necho ActiveState=$4\n");
    manager.setPermissions(QFile::ReadOwner | QFile::ExeOwner);
    // Closing writes out the script, and Linux does not run a file that is still open for writing.
    manager.close();
    const QByteArray before = qgetenv("PATH");
    qputenv("PATH", folder.path().toUtf8() + ':' + before);

    EXPECT_EQ(serviceState(QString(), u"active"_s), 4);
    // The own computer may be named with leading backslashes and in any case.
    EXPECT_EQ(serviceState(u"\\\\"_s + computerName().toLower(), u"inactive"_s), 1);
    EXPECT_EQ(serviceState(QString(), u"unknown"_s), -1);
    EXPECT_EQ(serviceState(u"other-computer"_s, u"active"_s), -1);
    // With the script removed, this PATH holds no manager at all.
    qputenv("PATH", folder.path().toUtf8());
    EXPECT_TRUE(manager.remove());
    EXPECT_EQ(serviceState(QString(), u"active"_s), -1);
    qputenv("PATH", before);
}
