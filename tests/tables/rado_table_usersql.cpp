#include "foundation/lib_codes.h"
#include "tables/rado_buffer.h"
#include "tables/staff.h"

#include <QScopedValueRollback>

using namespace MainVar;
using namespace Qt::StringLiterals;

namespace {

using tables::Type;

constexpr tables::Table typesOfReferences = {
    .name = u"WPIS",
    .columns = {{.name = u"X_I", .type = Type::identity},
                {.name = u"Tekst"},
                {.name = u"Haslo"},
                {.name = u"Uwagi", .type = Type::memo},
                {.name = u"Pusta", .type = Type::integer},
                {.name = u"Kod", .type = Type::smallint, .codes = {u"zero", u"d'un"}},
                {.name = u"Kwota", .type = Type::currency},
                {.name = u"Etat", .type = Type::real},
                {.name = u"Tak", .type = Type::boolean},
                {.name = u"Dzien", .type = Type::date},
                {.name = u"Nigdy", .type = Type::date},
                {.name = u"Pora", .type = Type::time}},
};

using Cases = std::initializer_list<std::pair<QString, QString>>;

} // namespace

using UserTexts = Staff;

TEST_F(UserTexts, FieldsBecomeValuesAsSqlOrAsPeopleWriteThem) {
    RADOTable &table = create(u"WpisT"_s, typesOfReferences);
    run(u"INSERT INTO WPIS (Tekst, Kod, Kwota, Etat, Tak, Dzien, Pora) "
        u"VALUES ('O''Neil', 1, 1234.5, 0.25, 1, '20240229', '18991230 06:00')"_s);
    table.Open();
    table.Buffer->SaveRecord();
    table.Edit();
    table.FieldByName(u"Kwota").SetAsFloat(7654.25);
    table.FieldByName(u"Uwagi").SetAsString(u"a'b"_s);
    table.FieldByName(u"Haslo").SetAsString(CodeString(u"taj'ne"_s));
    people._OutTableName = u"OSOBY"_s;
    const QScopedValueRollback dayFirst(SQLDateFormat, u"dd.mm.yyyy"_s);
    for (const auto &[text, expected] : Cases{
             {u"{Tekst} {#Tekst} {%Tekst} {$Tekst}"_s, u"'O''Neil' O''Neil 'O''Neil' 'O''Neil'"_s},
             {u"{Uwagi}|{$Uwagi}|{&Haslo}"_s, u"'a''b'||taj''ne"_s},
             {u"{^Tekst}"_s, u'\'' + CodeString(u"O'Neil"_s).replace(u'\'', u"''"_s) + u'\''},
             {u"{Pusta}|{%Pusta}|{$Pusta}|{Kod}|{#Kod}"_s, u"|0|0|1|d''un"_s},
             {u"{Kwota} {#Kwota} {$#Kwota} {Etat} {#Etat}"_s, u"7654.25 7\u00a0654,25 1234.5 0.25 0,25"_s},
             {u"{Tak} {#Tak} {$Tak}"_s, u"'-1' Tak '-1'"_s},
             {u"{Dzien} {#Dzien} {%Dzien} {$Dzien}|{#Nigdy}"_s,
              u"'29.02.2024' 29-02-2024 45351 '29.02.2024'|"_s},
             {u"{Pora} {#Pora}"_s, u"0.25 06:00"_s},
             {u"{osoby.#Nazwisko} {NIEZNANA.Kod}"_s, u"Nowak 1"_s},
             {u"a{#$Kwota}{Brak}b} {Te{Kod} <USERIDE>{Kod"_s, u"ab} 1 3"_s},
         })
        EXPECT_EQ(table.ParseUserObject(text), expected);

    table.FieldByName(u"Etat").SetAsFloat(-3);
    EXPECT_EQ(table.ParseUserObject(u"5-{Etat}"_s), u"5- -3"_s);
    table.Insert();
    EXPECT_EQ(table.ParseUserObject(u"{$Tekst}{$Kwota}"_s), u"''0"_s) << "a new row was nothing before";
    table.Cancel();
    table.Edit();

    mainUserName = u"D'Arc"_s;
    const QString message = table.ParseUserObject(u"{Tekst} <USERNAME>"_s, true);
    EXPECT_EQ(message, u"'O&rsquo;Neil' D&rsquo;Arc"_s);
    EXPECT_EQ(RADOTable::RemoveSpecChar(message), u"'O'Neil' D'Arc"_s);
}

TEST_F(UserTexts, MarksBecomeValuesOfTheSession) {
    mainFirmName = u"<FIRMNAME>'s <DB>"_s;
    mainCurDate = encodeDate(2024, 2, 29);
    goTo(2);
    for (const auto &[text, expected] : Cases{
             {u"<DB>"_s, u"T"_s},
             {u"<db> <BIN>.USERS"_s, u"<db> T_bin.dbo.USERS"_s},
             {u"<db><DB><db>"_s, u"TT<db>"_s},
             {u"1<<FIRMIDE> AND <INS> AND <API>"_s, u"1<1 AND 1<0 AND 1"_s},
             {u"'<FIRMNAME>' '<CURDATE>'"_s, u"'<FIRMNAME>''s <DB>' '02.29.2024'"_s},
             {u"<CURIDESET> <CURIDESET>"_s, u"(1,2,3,4) (1,2,3,4)"_s},
         })
        EXPECT_EQ(people.ChangeUserConsts(text), expected);
    EXPECT_EQ(name(), u"Kowalski"_s);
    people.SetFilter({}, u"1=0"_s);
    EXPECT_EQ(people.ChangeUserConsts(u"<CURIDESET>"_s), u"()"_s);
}

TEST_F(UserTexts, APrefixNamesTheFieldToSet) {
    contracts._OutTableName = u"UMOWY"_s;
    const struct {
        QString text;
        const TField *field;
        QString rest;
    } cases[] = {
        {u"{X_I}:= select {X_P}"_s, people.FindField(u"X_I"), u" select {X_P}"_s},
        {u" {UMOWY.Numer}: =1"_s, contracts.FindField(u"Numer"), u"1"_s},
        {u"{Brak}:=1"_s, nullptr, u"1"_s},
        {u"select {X_I}"_s, nullptr, u"select {X_I}"_s},
    };
    for (auto [text, field, rest] : cases) {
        EXPECT_EQ(people.GetFieldToSet(text), field);
        EXPECT_EQ(text, rest);
    }
    EXPECT_TRUE(contracts.Active());
}
