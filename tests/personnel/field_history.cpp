#include "main/data.h"
#include "personnel/staff.h"
#include "tables/record_masters.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

class FieldHistory : public Staff {
protected:
    static void record(const TField &field, const Variant &from, TDateTime to, QStringView text) {
        const auto &table = static_cast<const RADOTable &>(*field.DataSet());
        ExecQuery(u"INSERT INTO FIELDHIST (X_TableName, X_FieldName, X_IRec, Od, [Do], [Value]) "
                  u"VALUES (:Table, :Field, :Key, :From, :To, :Text)"_s,
                  {{u"Table"_s, table.TableName},
                   {u"Field"_s, field.FieldName},
                   {u"Key"_s, table.FieldByName(table.PrimaryKeyField).Value()},
                   {u"From"_s, from.isNull() ? from : Variant::dateTime(from.toDouble())},
                   {u"To"_s, Variant::dateTime(to)},
                   {u"Text"_s, text.toString()}},
                  false, 60);
    }

    // FieldFtrT stands on it afterwards.
    static void plan(const RADOTable &table, int key, int group, Values values) {
        const int change = add(
            *DM->FieldFtrT, {{u"X_TableName", table._OutTableName}, {u"X_IRec", key}, {u"X_Group", group}});
        for (const auto &[field, text] : values)
            add(*DM->PozFieldFtrT,
                {{u"X_IMaster", change}, {u"X_FieldName", field.toString()}, {u"Value", text}});
    }
    static void decide(int status) { change(*DM->FieldFtrT, {{u"Status", status}}); }

    const TDateTime january = day(2020, 1, 15), july = day(2020, 7, 15), later = day(2021, 1, 1);
};

TEST_F(FieldHistory, TheRowThatBeginsLastGivesTheValueOfAPeriod) {
    const int employee = hire();
    const TField &citizenship = PDM->PracDaneT[u"Obywatelstwo"];
    EXPECT_EQ(DM->GetHintFromHistWithCaption(citizenship, u"Tytuł"_s), u"Tytuł"_s);
    record(citizenship, day(2020, 7, 1), day(2020, 12, 31), u"O'Irish");
    record(citizenship, 0, day(2020, 3, 31), u"Czeskie");
    record(citizenship, {}, day(2020, 6, 30), u"Słowackie");

    EXPECT_EQ(DM->GetStringValueFromHist(citizenship, january, january), u"Słowackie"_s);
    EXPECT_EQ(DM->GetStringValueFromHist(citizenship, january, 0), u"O'Irish"_s);
    EXPECT_EQ(DM->GetStringValueFromHist(citizenship, later, later), u"Polskie"_s);
    EXPECT_EQ(
        DM->GetHintFromHistWithCaption(citizenship, u"Tytuł"_s),
        u"Tytuł\r\n       >>        - 31-03-2020 : Czeskie\r\n       >>        - 30-06-2020 : Słowackie\r\n"
        u"01-07-2020 - 31-12-2020 : O'Irish"_s);

    const auto meets = [&](TDateTime date, int mode) {
        return DM->CommonPeriodsFromHist(u"PracDane"_s, u"Obywatelstwo"_s, u"O'Irish"_s, employee, date, date,
                                         mode);
    };
    EXPECT_THAT(
        (std::vector{meets(july, 0), meets(july, 2), meets(january, 0), meets(january, 2), meets(july, 1)}),
        ElementsAre(true, false, false, true, false));

    hire(u"Kot");
    EXPECT_EQ(DM->GetStringValueFromHist(citizenship, january, january), u"Polskie"_s);
    EXPECT_FALSE(DM->HistIsEmpty(u"PracDane"_s, u"Obywatelstwo"_s, employee));
    DM->ClearHistory(u"PracDane"_s, employee);
    EXPECT_TRUE(DM->HistIsEmpty(u"PracDane"_s, u"Obywatelstwo"_s, employee));
}

TEST_F(FieldHistory, EachKindOfValueHasItsFallbacks) {
    hire();
    change(*PDM->PracDaneT, {{u"ZgodaPrzetwDanych", true}, {u"X_SkladnikCount", 4}});
    change(*PDM->UbezpieczeniaT, {{u"Kwota_pierwszej_skladki", 10}});
    const TField &flag = PDM->PracDaneT[u"ZgodaPrzetwDanych"], &number = PDM->PracDaneT[u"X_SkladnikCount"];
    const TField &code = PDM->PracDaneT[u"Stan_cywilny"],
                 &amount = PDM->UbezpieczeniaT[u"Kwota_pierwszej_skladki"];
    const auto plain = [&](TDateTime on) {
        return std::vector<double>{double(DM->GetBooleanValueFromHist(flag, on, on)),
                                   double(DM->GetIntValueFromHist(number, on, on)),
                                   double(DM->GetSmallIntValueFromHist(code, on, on)),
                                   DM->GetCurrValueFromHist(amount, on, on).toDouble()};
    };
    const auto withDefault = [&](TDateTime on) {
        return std::vector<double>{
            double(DM->GetBooleanValueFromHistDef(flag, on, on, false)),
            double(DM->GetIntValueFromHistDef(number, on, on, 9)),
            double(DM->GetSmallIntValueFromHistDef(code, on, on, 9)),
            DM->GetCurrValueFromHistDef(amount, on, on, Money::fromInteger(9)).toDouble()};
    };
    EXPECT_THAT(withDefault(january), ElementsAre(1, 4, 1, 10));
    EXPECT_FALSE(DM->GetBooleanValueFromHistOnly(flag, january, january, false));

    for (const auto &[field, text] :
         {std::pair{&flag, u"Tak"_s}, {&number, u"-7"_s}, {&code, u"mężatka"_s}, {&amount, u"12,34567"_s}}) {
        record(*field, {}, day(2020, 6, 30), text);
        record(*field, day(2020, 7, 1), day(2020, 12, 31), u"x"_s);
    }
    EXPECT_THAT(withDefault(january), ElementsAre(1, -7, 3, 12.3457));
    EXPECT_THAT(plain(july), ElementsAre(0, 4, 1, 10));
    EXPECT_THAT(withDefault(july), ElementsAre(0, 9, 9, 9));
    EXPECT_THAT(plain(later), ElementsAre(1, 4, 1, 10));
    EXPECT_THAT(withDefault(later), ElementsAre(0, 9, 9, 9));
}

TEST_F(FieldHistory, AComputationReadsEachRecordOnce) {
    const TField &citizenship = PDM->PracDaneT[u"Obywatelstwo"], &passport = PDM->PracDaneT[u"Paszport"];
    const auto inJanuary = [&](const TField &field) {
        return DM->GetStringValueFromHist(field, january, january);
    };
    hire();
    record(citizenship, {}, july, u"Czeskie");
    record(passport, {}, july, u"AB1");
    {
        const auto kept = DM->keepHistories();
        EXPECT_EQ(inJanuary(citizenship), u"Czeskie"_s);
        EXPECT_EQ(inJanuary(passport), u"AB1"_s);
        hire(u"Kot");
        EXPECT_EQ(inJanuary(citizenship), u"Polskie"_s);
        record(citizenship, {}, july, u"Litewskie");
        EXPECT_EQ(inJanuary(citizenship), u"Litewskie"_s);
        EXPECT_FALSE(DM->HistIsEmpty(u"PRACDANE"_s, u"PASZPORT"_s, 1));
        EXPECT_FALSE(DM->FieldHistQ1->Active() || DM->FieldHistQ2->Active());
    }
    EXPECT_EQ(inJanuary(citizenship), u"Litewskie"_s);
    EXPECT_TRUE(DM->FieldHistQ2->Active());
}

TEST_F(FieldHistory, ALookupChangesWithItsKey) {
    const QScopedValueRollback history(MainVar::mainHistory, true), allGroups(MainVar::mainGroupOnly, false);
    PDM->AdresT->ForceReopen();
    hire();
    const int abroad = PDM->AdresT[u"X_I_M_Kraj"].AsInteger() + 1;
    change(*PDM->AdresT, {{u"M_Wojewodztwo", 16}}); // none, as it will be abroad
    hire(u"Kot");
    PDM->PracownikT->First();
    PDM->AdresT->DllHistDate = july; // before her address is read
    change(*PDM->AdresT, {{u"X_I_M_Kraj", abroad}});
    EXPECT_EQ(DM->GetStringValueFromHist(PDM->AdresT[u"M_Kraj"], january, january), u"Polska"_s);
    EXPECT_NE(DM->GetStringValueFromHist(PDM->AdresT[u"M_Kraj"], later, later), u"Polska"_s);
}

TEST_F(FieldHistory, AnApprovedChangeReachesItsRecordWhereverTheTablesStand) {
    const QScopedValueRollback history(MainVar::mainHistory, true), allGroups(MainVar::mainGroupOnly, false);
    const int anna = hire();
    hire(u"Kot");
    PDM->AdresT->Close();
    PDM->PracownikT->ResetFilter(u"Nazwisko='Kot'"_s, {});
    const QString address =
        u"SELECT M_Ulica, M_Wojewodztwo, Data_zameldowania, W_Imie FROM ADRES WHERE M_Ulica>''"_s;

    plan(*PDM->AdresT, anna, 1,
         {{u"M_Ulica", u"Długa"},
          {u"M_Wojewodztwo", u"opolskie"},
          {u"Data_zameldowania", u"01-02-2020"},
          {u"W_Imie", u"Jan"}});
    decide(2);
    EXPECT_THAT(stored(address), ElementsAre());
    DM->FieldFtrT->InAction = true;
    decide(1);
    EXPECT_THAT(stored(address), ElementsAre(u"Długa|7|01-02-2020|"_s));
    EXPECT_FALSE(PDM->AdresT->InAction);
    EXPECT_EQ(PDM->PracownikT->RecordCount(), 1);

    ExecQuery(u"UPDATE ADRES SET M_Ulica='Inna' WHERE M_Ulica>''"_s, false, 60);
    decide(1);
    EXPECT_THAT(stored(address), ElementsAre(u"Inna|7|01-02-2020|"_s));
}

TEST_F(FieldHistory, APlannedChangeIsMadeWholeOrNotAtAll) {
    const int owner = add(*DM->OwnerT, {{u"Nazwisko", u"Kot"}, {u"Imie", u"Jan"}});
    plan(*DM->OwnerT, owner, 1, {{u"Ubezp_E", u"True"}, {u"Podstawa_E_R", u"dużo"}});
    EXPECT_THROW(decide(1), Exception);
    EXPECT_FALSE(DM->OwnerT->Editing());
    EXPECT_TRUE(DM->OwnerT[u"Ubezp_E"].AsBoolean());

    plan(*DM->OwnerT, owner, 1, {{u"Ubezp_E", u"True"}, {u"Podstawa_E_R", u"1234,56"}});
    decide(1);
    EXPECT_FALSE(DM->OwnerT[u"Ubezp_E"].AsBoolean());
    EXPECT_EQ(DM->OwnerT[u"Podstawa_E_R"].AsFloat(), 1234.56);
}

TEST_F(FieldHistory, MastersAreLocatedFromTheTop) {
    hire();
    employ(day(2020, 1, 1));
    const int period = add(*PDM->PracaZdalnaT, {});
    hire(u"Kot");
    QStringList located;
    locateMastersOf(*PDM->PracaZdalnaT, period, [&](RADOTable &master, int) { located += master.Name; });
    EXPECT_THAT(located, ElementsAre(u"PracownikT"_s, u"ZatrT"_s));
    EXPECT_TRUE(PDM->PracaZdalnaT->Locate(u"X_I"_s, period));
}

} // namespace
