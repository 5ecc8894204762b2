/*
 * Lets a user define fields and a trigger for the table OKULARY and checks what posting a row then
 * does: defaults, computed values and a refusal. Definitions are themselves rows, entered through
 * begin() and posted, and they are in place before the fixture calls ConnectDaneX(1) and opens
 * glasses. Rows of glasses follow the current row of employees, so one test moves that handle to
 * see them go and come back.
 */
#include "interface/host_with_glasses.h"

using namespace Qt::StringLiterals;

namespace {

using Values = std::initializer_list<std::pair<const char16_t *, const char16_t *>>;

class HostWithFieldsOfUsers : public HostWithGlasses {
protected:
    enum FieldType { integer = 1, currency = 3 };
    enum { beforePost = 3, beforePostTrigger = 4, errorMessage = 4 };

    void SetUp() override {
        HostWithGlasses::SetUp();
        defineField(u"Cena", currency);
        defineField(u"Ilosc", integer, {{u"DEFVAL", u"1"}});
        defineField(u"Razem", currency, {{u"DEF", u"{Cena}*{Ilosc}"}});
        ASSERT_TRUE(succeeded(ConnectDaneX(1)));
        employees = OpenTable(u"PRACOWNICY", false);
        glasses = OpenTable(u"OKULARY", false);
        ASSERT_TRUE(succeeded(glasses));
    }

    // Leaves the row in insert, so that the caller can set typed fields on the handle before
    // posting it.
    static int begin(const char16_t *table, Values values) {
        const int handle = OpenTable(table, false);
        EXPECT_TRUE(succeeded(handle && TableInsert(handle)));
        for (const auto &[name, value] : values)
            EXPECT_TRUE(succeeded(SetTableFieldAsString(handle, name, value)));
        return handle;
    }

    static void defineField(const char16_t *name, FieldType type, Values more = {}) {
        const int fields = begin(u"POLA UŻYTKOWNIKA", {{u"TABLENAME", u"OKULARY"}, {u"FIELDNAME", name}});
        SetTableFieldAsInteger(fields, u"FIELDTYPE", type);
        SetTableFieldAsInteger(fields, u"FTRIGGER", beforePost);
        for (const auto &[column, value] : more)
            SetTableFieldAsString(fields, column, value);
        ASSERT_TRUE(succeeded(TablePost(fields)));
    }

    int glasses = 0;
};

} // namespace

TEST_F(HostWithFieldsOfUsers, FieldsAreFilledAndComputed) {
    ASSERT_TRUE(succeeded(TableInsert(glasses)));
    EXPECT_EQ(GetTableFieldAsInteger(glasses, u"Ilosc"), 1);
    SetTableFieldAsFloat(glasses, u"Cena", 249.5);
    SetTableFieldAsInteger(glasses, u"Ilosc", 2);
    ASSERT_TRUE(succeeded(TablePost(glasses)));
    EXPECT_EQ(GetTableFieldAsFloat(glasses, u"Razem"), 499);
    hire(u"Lis");
    EXPECT_EQ(TableRecordCount(glasses), 0);
    // The hired Lis became the current employee, with no glasses; going back one shows the row
    // again, with 249.5 * 2 = 499.
    TablePrior(employees);
    EXPECT_EQ(walk(glasses, u"Razem"), u"499"_s);
}

TEST_F(HostWithFieldsOfUsers, ATriggerRefusesARow) {
    const int triggers =
        begin(u"WYZWALACZE UŻYTKOWNIKA",
              {{u"TABLENAME", u"OKULARY"}, {u"DEF", u"{Razem}>600"}, {u"KOMUNIKAT", u"Za drogo: {#Razem}"}});
    SetTableFieldAsInteger(triggers, u"TRIGGER", beforePostTrigger);
    SetTableFieldAsInteger(triggers, u"TYPE", errorMessage);
    SetTableFieldAsBoolean(triggers, u"ACTIVE", true);
    ASSERT_TRUE(succeeded(TablePost(triggers)));
    // Opened anew after the trigger is stored, so that the handle works with it.
    TableClose(glasses);
    glasses = OpenTable(u"OKULARY", false);
    ASSERT_TRUE(succeeded(TableInsert(glasses)));
    SetTableFieldAsFloat(glasses, u"Cena", 249.5);
    SetTableFieldAsInteger(glasses, u"Ilosc", 3);
    EXPECT_FALSE(TablePost(glasses));
    EXPECT_EQ(lastError(), u"Za drogo: 748,50"_s);
    // The refused row is still being inserted, so a smaller count can be set in it: 249.5 * 2 =
    // 499 is not over 600, as 249.5 * 3 = 748.5 was.
    EXPECT_EQ(TableState(glasses), 3);
    SetTableFieldAsInteger(glasses, u"Ilosc", 2);
    EXPECT_TRUE(succeeded(TablePost(glasses)));
}
