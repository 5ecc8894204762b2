#include "tables/editing.h"
#include "tables/host_window.h"
#include "tables/transaction.h"

using namespace MainVar;
using namespace Qt::StringLiterals;
using tables::Type;

namespace {

constexpr tables::Table referredDepartments = {
    .name = u"DZIALY",
    .columns = {{.name = u"X_I", .type = Type::identity},
                {.name = u"Nazwa"},
                {.name = u"X_P", .type = Type::integer},
                {.name = u"Skasowany", .type = Type::boolean}},
};
constexpr tables::Table referringPeople = {
    .name = u"OSOBY",
    .columns = {{.name = u"X_I", .type = Type::identity},
                {.name = u"X_IDzial", .type = Type::integer},
                {.name = u"Rodzaj", .type = Type::integer}},
};

class Deleting : public ScratchCompany {
protected:
    RADOTable &department = create(u"DzialT"_s, referredDepartments);
    RADOTable &person = create(u"OsobaT"_s, referringPeople);

    Deleting() {
        person._OutTableName = u"OSOBY"_s;
        run(u"INSERT INTO DZIALY (Nazwa, X_P) VALUES ('A', 4), ('B', 0), ('C', 4), ('D', 1), ('E', 6)"_s);
        run(u"INSERT INTO OSOBY (X_IDzial, Rodzaj) VALUES (2, 0), (2, 0), (2, 1), (4, 0)"_s);
    }
    static QString left() {
        return select(u"SELECT Nazwa FROM DZIALY WHERE Skasowany=0 ORDER BY X_I"_s).remove(u"; "_s);
    }
};

} // namespace

TEST_F(Deleting, ARowThatOthersReferToStays) {
    RADOTable &manager = declare(u"KierownikT"_s, referringPeople),
              &missing = declare(u"BrakT"_s, {.name = u"BRAK"});
    manager._OutTableName = u"KIEROWNICY"_s;
    manager.PFilter = u"[Rodzaj]=1"_s;
    for (RADOTable *table : {&missing, &person, &manager, &person})
        table->AddRI(u"X_IDzial"_s, u"X_I"_s, department);
    department.Open();
    department.Next();
    department.IsFormActive = true;
    HostWindow host;
    ListWindow window(department);
    EXPECT_EQ(errorOf([&] { department.Delete(); }), silentAbort);
    EXPECT_EQ(mainDetailError.__Msg, u"Tej pozycji nie można usunąć."_s);
    EXPECT_EQ(mainDetailError.__DetailMsg,
              u"Tej pozycji nie można usunąć, gdyż jest ona używana 4 razy w tabelach:\r\n"
              u"OSOBY.[X_IDzial] (3)\r\nKIEROWNICY.[X_IDzial] (1)"_s);
    EXPECT_EQ(window.take(), (std::vector{1066, 1135}));

    department.SilentRI = true;
    department.DelRI(u"OSOBY"_s, u"X_IDzial"_s);
    EXPECT_EQ(errorOf([&] { department.Delete(); }), silentAbort);
    EXPECT_EQ(host.messages, std::vector{1114});
    department.NoRI = true;
    department.Delete();
    EXPECT_EQ(left(), u"ACDE"_s);
}

TEST_F(Deleting, ACountThatTimesOutLetsNoRowGo) {
    struct Busy : ado::Session {
        std::vector<ado::Result> execute(const QString &, std::span<ado::Parameter>,
                                         const ado::ExecuteOptions &) override {
            throw DatabaseError(u"Query timeout expired"_s);
        }
        void begin() override { open = true; }
        void commit() override { open = false; }
        void rollback() override { open = false; }
        bool inTransaction() const override { return open; }
        bool open = false;
    };
    TADOConnection busy;
    busy.OpenSession = [](const QString &, int) { return std::make_unique<Busy>(); };
    busy.Open();
    person.AddRI(u"X_IDzial"_s, {}, department);
    department.Open();
    mainDaneXConnection = &busy;
    EXPECT_EQ(errorOf([&] { department.Delete(); }), u"Query timeout expired"_s);
    mainDaneXConnection = &company;
    EXPECT_EQ(left(), u"ABCDE"_s);
}

TEST_F(Deleting, TakesTheRowsMarkAndLockAlong) {
    mainUserMaskEx = 1;
    department.Open();
    department.SelectAllRecords();
    int deleted = 0;
    department.AfterDelete = [&](TDataSet &) { deleted = department.DeletedIde; };
    department.Edit();
    department.Delete();
    EXPECT_EQ(deleted, 1);
    EXPECT_EQ(select(u"SELECT X_IREC FROM HIGHLIGHTS ORDER BY 1"_s, true), u"2; 3; 4; 5"_s);
    EXPECT_EQ(select(u"SELECT * FROM LOCKS"_s, true), u""_s);
    EXPECT_EQ(select(u"SELECT X_LASTREF FROM REFS WHERE X_TABLENAME='DZIALY'"_s, true), u"1"_s);

    run(u"DELETE FROM DZIALY WHERE X_I=2"_s);
    EXPECT_EQ(errorOf([&] { department.Delete(); }), silentAbort);
    EXPECT_TRUE(mainLastError.contains(u"(DZIALY): Rekord został usunięty przez innego użytkownika\r\n("));
    EXPECT_EQ(shown(department, u"Nazwa"), u"C,D,E"_s);
}

TEST_F(Deleting, EmptyingStopsAtARowThatIsReferredTo) {
    person.AddRI(u"X_IDzial"_s, {}, department);
    EXPECT_TRUE(department.Empty()); // closed
    department.Open();
    EXPECT_FALSE(department.Empty());
    EXPECT_EQ(left(), u"ABCD"_s);
    person.EmptyTable();
    EXPECT_TRUE(department.Empty());
    EXPECT_EQ(left(), u""_s);
    EXPECT_TRUE(department._BeforeDeleteConfirmation && !department.DisableScrollEvents());
}

TEST_F(Deleting, OnTheServerGoesWhatTheQuerySelects) {
    RADOTable &member = declare(
        u"CzlonekT"_s, referringPeople,
        {{.name = u"Ilu", .type = Type::integer, .origin = u"SELECT COUNT(*) FROM DZIALY WITH (NOLOCK)"}});
    member.PFilter = u"[Rodzaj]=:Rodzaj"_s;
    member.InitializeParameters = [&](TDataSet &) { member.Parameters.ParamByName(u"Rodzaj").Value = 0; };
    link(member, u"X_IDzial"_s, department);
    EXPECT_FALSE(member.DeleteRecords()); // it has no query yet
    department.Open();
    department.Next();
    EXPECT_TRUE(member.DeleteRecords());
    EXPECT_TRUE(member.IsEmpty());
    EXPECT_EQ(select(u"SELECT X_I FROM OSOBY ORDER BY X_I"_s), u"3; 4"_s);
}

TEST_F(Deleting, SelectedRowsGoAfterThreeQuestionsAndUntilTheUserStops) {
    department.Open();
    HostWindow host;
    host.answers = {6, 6, 7};
    department.DeleteAllSelectedRecords();
    EXPECT_EQ(host.messages, (std::vector{1113, 1113, 1113}));

    host.answers = {6, 6, 6, 0, 1};
    ListWindow window(department);
    department.SetDisableScrollEvents(true);
    department.DeleteAllSelectedRecords();
    EXPECT_EQ(mainProgres.Total, 3);
    EXPECT_EQ(mainInfo.Msg, u"OK. Usunięto 1 pozycję"_s);
    EXPECT_EQ(window.take(), (std::vector{1042, 1044, 1043, 1045, 1046}));
    EXPECT_EQ(left(), u"ABCD"_s);

    host.answers = {6, 6, 6};
    department.DeleteAllSelectedRecords();
    EXPECT_EQ(mainInfo.Msg, u"OK. Usunięto 2 pozycje"_s);
    EXPECT_EQ(left(), u"BD"_s);
}

TEST_F(Deleting, SelectedRowsThatAreOnlyMarkedCountAsDeleted) {
    department.PFilter = u"[Skasowany]=0"_s;
    department.BeforeDelete = [&](TDataSet &) {
        if (department.DeletedIde == 1)
            throw AbortException();
        department.SetBooleanField(u"Skasowany"_s, true);
        throw MadeOtherwise();
    };
    department.Open();
    EXPECT_EQ(errorOf([&] { department.DeleteAllSelectedRecords(); }), silentAbort);
    EXPECT_EQ(left(), u"ABD"_s);
    EXPECT_EQ(mainLastInfo, u""_s);
    EXPECT_FALSE(department.DeletingAllSelectedRecords);

    run(u"UPDATE DZIALY SET X_P=CASE WHEN X_I=1 THEN 0 ELSE 4 END"_s);
    department.Requery();
    department.DeleteAllSelectedRecords();
    EXPECT_EQ(mainLastInfo, u"OK. Usunięto 2 pozycje"_s);
    EXPECT_EQ(left(), u"A"_s);
}
