#include "interface/host.h"

using namespace Qt::StringLiterals;

namespace {

using Settings = HostAtWork;

} // namespace

TEST_F(Settings, OfTheUserAndOfTheProgramAreKeptApart) {
    WriteUserIniString(u"S", u"text", u"żółć");
    WriteUserIniInt(u"S", u"number", -7);
    WriteUserIniBool(u"S", u"flag", 0x100);
    WriteUserIniDate(u"S", u"date", 45000);
    WriteProgramIniString(u"S", u"text", u"O'Neil");
    WriteProgramIniInt(u"S", u"number", 8);
    WriteProgramIniBool(u"S", u"flag", 2);
    WriteProgramIniDate(u"S", u"date", 46000);
    ApiFinalize();
    SetUp();

    EXPECT_EQ(textOf(GetUserIniString, u"S", u"text", nullptr), u"żółć"_s);
    EXPECT_EQ(GetUserIniInt(u"S", u"number", 0), -7);
    EXPECT_EQ(GetUserIniBool(u"S", u"flag", 1), 0);
    EXPECT_EQ(GetUserIniDate(u"S", u"date", 0), 45000);
    EXPECT_EQ(textOf(GetProgramIniString, u"S", u"text", nullptr), u"O'Neil"_s);
    EXPECT_EQ(GetProgramIniInt(u"S", u"number", 0), 8);
    EXPECT_EQ(GetProgramIniBool(u"S", u"flag", 0), 1);
    EXPECT_EQ(GetProgramIniDate(u"S", u"date", 0), 46000);
    EXPECT_EQ(GetProgramIniInt(u"S", u"date", 3), 3) << "of another type";

    dadeve_char buffer[16] = u"usual";
    GetProgramIniString(u"S", u"missing", buffer, buffer);
    EXPECT_EQ(std::u16string(buffer), u"usual");
    EXPECT_EQ(GetUserIniBool(u"S", u"missing", 0x100), 0);
}

TEST_F(Settings, AFirmWithItsOwnDefinitionsOverridesThoseOfTheProgram) {
    WriteProgramIniInt(u"S", u"number", 1);
    WriteProgramIniInt(u"S/1", u"number", 2);
    WriteProgramIniString(u"S", u"text", u"common");
    WriteProgramIniBool(u"S/1", u"flag", 1);
    EXPECT_EQ(GetLocalDefProgramIniInt(u"S", u"number", 0), 1);

    ApiFinalize();
    onCommon(u"UPDATE FIRM SET LocalDef=1"_s);
    SetUp();
    EXPECT_EQ(GetLocalDefProgramIniInt(u"S", u"number", 0), 2);
    EXPECT_EQ(GetLocalDefProgramIniBool(u"S", u"flag", 0), 1);
    EXPECT_EQ(textOf(GetLocalDefProgramIniString, u"S", u"text", nullptr), u"common"_s);
}

TEST_F(Settings, ThatCannotBeReadGiveTheDefaultAndAReason) {
    onCommon(u"DROP TABLE DBASEINIT"_s);
    EXPECT_EQ(GetProgramIniInt(u"S", u"number", 5), 5);
    EXPECT_THAT(lastError().toStdString(), testing::EndsWith(" (GetProgramIniInt(number))"));
}
