#include "foundation/lib_codes.h"
#include "foundation/not_null_fields.h"
#include "main/connected_modules.h"
#include "main/document_names.h"
#include "main/users/scrambled_fields.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using namespace MainVar;
using testing::ElementsAre;

using GeneralRoutines = ConnectedModules;

TEST_F(GeneralRoutines, NamesOfDocuments) {
    DM->WriteSystemIniString(MAKSYSINI, u"NazwyDokumentów"_s, u"0905"_s, u"Własny"_s);
    const std::pair<int, QString> cases[] = {
        {1001, u"Umowa o pracę"_s},
        {121, u"Druk delegacji zagr.-polecenie"_s},
        {905, u"Własny"_s},
        {1905, u"Własny"_s},
        {10000, u"Lista okna 10000"_s},
        {29999, u"Pozycja okna 29999"_s},
        {1028, u"Nieznany typ dokumentu (0028)"_s},
        {1000, u"Nieznany typ dokumentu (1000)"_s},
        {-5, u"Nieznany typ dokumentu (-0005)"_s},
    };
    for (const auto &[number, name] : cases)
        EXPECT_EQ(PobierzNazwe(number), name);
    EXPECT_EQ(PobierzNazwe(10, true), u"Swiadectwo pracy"_s);
}

TEST_F(GeneralRoutines, OnlyNumbersAndFlagsThatRefuseNullAreFilled) {
    onCommon(
        u"CREATE TABLE OBCA (A int NOT NULL, B bit NOT NULL, C smallint NOT NULL, D int NULL, E varchar(5) NOT NULL, F int NOT NULL)"_s);
    const auto row = ParseSQL(u"SELECT * FROM OBCA"_s, true, 60);
    row->Append();
    row->FieldByName(u"F").SetAsInteger(7);
    CheckNotNullFields(*row, u"OBCA"_s);
    std::vector<Variant> values;
    for (const TField *field : row->Fields())
        values.push_back(field->Value());
    EXPECT_THAT(values,
                ElementsAre(Variant(0), Variant(false), Variant(0), Variant(), Variant(), Variant(7)));
}

TEST_F(GeneralRoutines, ARegisteredFieldIsShownUnscrambled) {
    const QScopedValueRollback list(arrDecodeFields);
    const QScopedValueRollback count(DecodeFieldsCount);
    RADOTable &table = *DM->UserT;
    AddDecodeField(table.FieldByName(u"Opis"));
    table.Reopen();
    table.Edit();
    table.FieldByName(u"Opis").SetAsString(CodeStringEx(u"ocena"_s, 50));
    table.Post();
    EXPECT_EQ(table.FieldByName(u"Opis").DisplayText(), u"ocena"_s);
    EXPECT_NE(rowsOf(u"SELECT [Opis] FROM USERS"_s).value(0), u"ocena"_s);
}
