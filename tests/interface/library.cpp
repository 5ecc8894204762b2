#include "interface/host.h"

#include <QDir>

using namespace Qt::StringLiterals;

TEST_F(HostAtWork, FinalizingLogsOffAndLeavesNothingBehind) {
    const QDir temporary(installation.folder() + u"/temp"_s);
    EXPECT_FALSE(temporary.isEmpty());
    ApiFinalize();
    EXPECT_EQ(lastError(), u""_s);
    EXPECT_EQ(onCommon(u"SELECT X_InUse FROM USERS"_s), QStringList{u"0"_s});
    EXPECT_THAT(onCommon(u"SELECT TITLE FROM USERLOG ORDER BY X_I"_s),
                testing::ElementsAre(u"Logged On"_s, u"Logged Off"_s));
    EXPECT_TRUE(temporary.isEmpty());
    EXPECT_EQ(textOf(GetBinConnectionString), u""_s);
    ApiFinalize();

    SetUp(); // a new cycle
}
