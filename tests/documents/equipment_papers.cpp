// Papers about the equipment that an employee was issued.

#include "documents/papers.h"
#include "hr/administration_module.h"
#include "main/data.h"

using namespace Qt::StringLiterals;
using testing::HasSubstr;
using testing::Not;

namespace {

struct EquipmentPapers : Papers {
    enum Document { issueNote = 32, jointIssueNote = 54, equivalent = 131 };

    void SetUp() override {
        Papers::SetUp();
        jacket = add(*BDM->WyposazT, {{u"Nazwa", u"Kurtka"_s}, {u"Jedn_miary", 4}});
    }

    int issue(Values more = {}) const {
        add(*BDM->KartotekaT, {{u"X_IWyposazenia", jacket},
                               {u"Data_wydania", day(2022, 5, 1)},
                               {u"Okres_uzytkowania", TOkres{.Year = 1}.toColumn()},
                               {u"Ilosc", 2},
                               {u"Cena", 1200}});
        change(*BDM->KartotekaT, more);
        return BDM->KartotekaT[u"X_I"].AsInteger();
    }

    int jacket = 0;
};

TEST_F(EquipmentPapers, IssueNoteNamesThePositionOfItsDay) {
    for (const auto &[year, position] : {std::pair{2022, u"Tokarz"_s}, {2023, u"Brygadzista"_s}}) {
        const int ide = add(*BDM->StanowiskaT, {{u"Nazwa", position}});
        conclude(day(year, 1, 1), year == 2022 ? day(2022, 12, 31) : 0);
        change(*PDM->UmPracaT, {{u"X_IStanowiska", ide}});
    }
    BDM->CechyT->Reopen();
    add(*BDM->CechyT, {{u"Nazwa", u"Rozmiar"_s}});
    const int large = add(*BDM->CechyWarT, {{u"WARTOSC", u"L"_s}}),
              grey = add(*BDM->CechyWarT, {{u"WARTOSC", u"<szara>"_s}});
    issue({{u"X_IWarCechy1", large}, {u"X_IWarCechy3", grey}});
    const std::string features = "Kurtka L, &lt;szara&gt; 2 kpl ";
    EXPECT_THAT(print(issueNote), AllOf(HasSubstr("Stanowisko: Tokarz "),
                                        HasSubstr(features + "1 200,00 zł 2 400,00 zł Uwagi:")));
    EXPECT_THAT(print(jointIssueNote), AllOf(HasSubstr("Stanowisko: Brygadzista "), HasSubstr(features)));

    BDM->KartotekaT->ColumnRights = {{.FieldName = u"Cena"_s, .Hidden = true}};
    EXPECT_THAT(print(issueNote), HasSubstr("kpl ******** zł 2 400,00 zł"));
    BDM->KartotekaT->ColumnRights.clear();

    change(*BDM->KartotekaT, {{u"Data_wydania", {}}, {u"Cena", 0}});
    EXPECT_THAT(print(issueNote), AllOf(HasSubstr("Stanowisko: Brygadzista "), Not(HasSubstr("0,00"))));
    ExecQuery(u"DELETE FROM WYPOSAZ"_s, false, 60);
    BDM->WyposazT->ForceReopen();
    BDM->KartotekaT->ForceReopen();
    QString file;
    EXPECT_FALSE(RApi::PreviewMakieta(issueNote, {}, {}, file));
    EXPECT_EQ(MainVar::mainLastError, u"Nieznane wyposażenie");
}

TEST_F(EquipmentPapers, NewIssueIsPrintedWithThePositionThatIsNotOnlyPlanned) {
    const int turner = add(*BDM->StanowiskaT, {{u"Nazwa", u"Tokarz"_s}}),
              foreman = add(*BDM->StanowiskaT, {{u"Nazwa", u"Brygadzista"_s}});
    conclude(day(2022, 1, 1));
    change(*PDM->UmPracaT, {{u"X_IStanowiska", turner}});
    const int planned = addRow(tuZmiana, {{u"Data_zmiany_warunkow", day(2022, 3, 1)}});
    ExecQuery(u"UPDATE UMPRACA SET Status=1, X_IStanowiska=%1 WHERE X_I=%2"_s.arg(foreman).arg(planned),
              false, 60);
    ExecQuery(u"UPDATE UMPRACA SET OkresDo=NULL WHERE X_I<>%1"_s.arg(planned), false, 60);
    change(*DM->FirmT, {{u"PlanUmPrac", true}});
    PDM->UmPracaT->ForceReopen();
    ASSERT_EQ(PDM->UmPracaT->RecordCount(), 2);

    BDM->KartotekaT->Reopen();
    BDM->KartotekaT->Insert();
    QString file;
    EXPECT_FALSE(RApi::PreviewMakieta(issueNote, {}, {}, file)); // of nothing
    EXPECT_EQ(BDM->KartotekaT->State(), TDataSetState::Insert);
    BDM->KartotekaT[u"X_IWyposazenia"].SetAsInteger(jacket);
    BDM->KartotekaT[u"Data_wydania"].SetValue(Variant::dateTime(day(2022, 5, 1)));
    EXPECT_FALSE(RApi::PreviewMakieta(issueNote, {}, {}, file)); // of what is not saved yet
    EXPECT_EQ(BDM->KartotekaT->State(), TDataSetState::Insert);
    BDM->KartotekaT->Post();
    EXPECT_THAT(print(issueNote), AllOf(HasSubstr("Stanowisko: Tokarz "), HasSubstr("Kurtka")));
}

// 1200 for either, but the first loses a month in which two jackets would have cost 200.
TEST_F(EquipmentPapers, EquivalentsAddUpToWhatIsPrintedWhateverTheHostHasFiltered) {
    const int first =
        issue({{u"Ekwiwalent", true}, {u"Ilosc_ekw", 1}, {u"Ilosc_mies_ekw", 3}, {u"Mce_nieobecnosci", 1}});
    issue({{u"Ekwiwalent", true}, {u"Ilosc_ekw", 1}, {u"Ilosc_mies_ekw", 3}});
    BDM->KartotekaT->SetFilter(u"[X_I]=%1"_s.arg(first), {});
    EXPECT_THAT(print(equivalent), HasSubstr("Razem 2 200,00"));
    EXPECT_EQ(BDM->KartotekaT->RecordCount(), 1);
    EXPECT_EQ(BDM->KartotekaT[u"X_I"].AsInteger(), first);
}

} // namespace
