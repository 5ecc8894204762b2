// The fields of the system's tables as tags that all documents share.

#include "documents/documents_module.h"
#include "personnel/staff.h"

#include <QFile>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

struct FieldTags : Staff {
    void SetUp() override {
        Staff::SetUp();
        RmlDM->forgetDocuments();
        RmlDM->SetAdditionalCommonTags = nullptr;
        used.data.set(ctRodzina);
    }

    static QString value(const QString &tag) { return RmlDM->CommonTags.find(tag)->Value.text; }
    static QStringList values(const QString &tag) {
        QStringList texts;
        for (const TagText &one : RmlDM->CommonTags.find(tag)->AValue)
            texts += one.text;
        return texts;
    }

    UsedCategories used;
};

TEST_F(FieldTags, LoopHasAllRowsAndTheTagTheCurrentOne) {
    hire();
    for (const QStringView name : {u"Ala", u"Ewa", u"Jan"})
        add(*PDM->DzieciT,
            {{u"Imie", name.toString()}, {u"Nazwisko", u"Nowak"_s}, {u"PESEL", u"02270803624"_s}});
    PDM->DzieciT->Locate(u"Imie"_s, u"Ewa"_s);
    PDM->DzieciT->ColumnRights = {{.FieldName = u"PESEL"_s, .Hidden = true}};
    RmlDM->PrepareCommonTagsFromFields(ctRodzina, *PDM->DzieciT);
    EXPECT_TRUE(RmlDM->CommonTags.contains(u"#R_Ide#"_s));
    EXPECT_FALSE(RmlDM->CommonTags.contains(u"#R_X_IPracownik#"_s));

    int scrolled = 0;
    PDM->DzieciT->AfterScroll = [&](TDataSet &) { ++scrolled; };
    const Finally noHandler([] { PDM->DzieciT->AfterScroll = nullptr; });
    RmlDM->SetCommonTagsValues(ctRodzina, *PDM->DzieciT, used);
    EXPECT_THAT(values(u"#R_Imię#"_s), ElementsAre(u"Ewa"_s));
    RmlDM->ClearCommonTagsValues();
    used.loops = used.data;
    RmlDM->SetCommonTagsValues(ctRodzina, *PDM->DzieciT, used);
    EXPECT_EQ(value(u"#R_Imię#"_s), u"Ewa");
    EXPECT_THAT(values(u"#R_Imię#"_s), ElementsAre(u"Ala"_s, u"Ewa"_s, u"Jan"_s));
    EXPECT_EQ(value(u"#R_PESEL#"_s), u"***********");
    EXPECT_EQ(PDM->DzieciT[u"Imie"].AsString(), u"Ewa");
    EXPECT_EQ(scrolled, 0); // users' triggers and windows hear nothing of it
}

TEST_F(FieldTags, WithoutARowCellsKeepTheirHeight) {
    hire();
    RmlDM->PrepareCommonTagsFromFields(ctRodzina, *PDM->DzieciT);
    RmlDM->SetCommonTagsValues(ctRodzina, *PDM->DzieciT, used);
    EXPECT_EQ(value(u"#R_Imię#"_s), emptyCell);
}

TEST_F(FieldTags, ColumnsWithOneLabelGiveEachRowOneValue) {
    const auto rows =
        ParseSQL(u"SELECT 'a' AS Nazwa_1, 'b' AS Nazwa_2 UNION ALL SELECT 'c', 'd' ORDER BY 1"_s, false, 60);
    for (TField *field : rows->Fields())
        field->SetDisplayLabel(u"Nazwa"_s);
    RmlDM->PrepareCommonTagsFromFields(ctRodzina, *rows);
    used.loops = used.data;
    RmlDM->SetCommonTagsValues(ctRodzina, *rows, used);
    EXPECT_THAT(values(u"#R_Nazwa#"_s), ElementsAre(u"a"_s, u"c"_s));
}

// Also after a page about somebody else: both may be open side by side.
TEST_F(FieldTags, EachRowHasAPictureOfItsOwn) {
    QStringList paths;
    for (const QString &pictures :
         {u"SELECT CAST(0x41 AS image) AS Foto UNION ALL SELECT CAST(0x42 AS image)"_s,
          u"SELECT CAST(0x43 AS image) AS Foto"_s}) {
        const auto rows = ParseSQL(pictures, false, 60);
        RmlDM->PrepareCommonTagsFromFields(ctRodzina, *rows);
        RmlDM->ClearCommonTagsValues();
        used.loops = used.data;
        RmlDM->SetCommonTagsValues(ctRodzina, *rows, used);
        paths += values(u"#R_Foto#"_s);
    }
    QByteArray shown;
    for (const QString &path : paths) {
        QFile file(path);
        EXPECT_TRUE(file.open(QFile::ReadOnly)) << path.toStdString();
        shown += file.readAll();
    }
    EXPECT_EQ(shown, "ABC");
}

} // namespace
