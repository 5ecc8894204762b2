/*
 * Runs a table under an edition of its own, in which Lp is the record number and a callback hears
 * of closing tables. The fixture swaps the edition in and out, and the callback notes the current
 * row's name in closed.
 */
#include "foundation/edition.h"
#include "tables/scratch_company.h"

using namespace Qt::StringLiterals;

namespace {

// Lives outside the fixture because the callback is a captureless lambda in a constexpr object.
QStringList closed;

constexpr Edition numbering = {
    .lpIsRecordNumber = true,
    .tableCloses = [](RADOTable &table) { closed += table[u"Nazwa"].AsString(); },
};

class OtherEdition : public ScratchCompany {
protected:
    OtherEdition() { setEdition(numbering); }
    ~OtherEdition() override { setEdition(former); }

private:
    // Initialised before the constructor's body calls setEdition, so it holds the edition to put
    // back.
    const Edition former = edition();
};

} // namespace

TEST_F(OtherEdition, NumbersRowsAndHearsOfATableBeforeItsRowsGo) {
    static constexpr tables::Table goods = {
        .name = u"TOWAR",
        .columns = {{.name = u"X_I", .type = Type::integer},
                    {.name = u"Nazwa", .type = Type::string, .size = 10}}};
    RADOTable &table = create(u"TowarT"_s, goods);
    run(u"INSERT INTO TOWAR (X_I, Nazwa) VALUES (5, 'b'), (8, 'a')"_s);
    table.Open();
    QStringList numbers;
    const auto numbered = [&] {
        for (table.First(); !table.Eof(); table.Next())
            numbers += table[u"Nazwa"].AsString() + table.FieldByName(u"Lp"_s).AsString();
        return std::exchange(numbers, {}).join(u' ');
    };
    // Lp follows the place in the current order, not the keys 5 and 8: after sorting by name the
    // same rows swap numbers.
    EXPECT_EQ(numbered(), u"b1 a2");
    table.SetOrder(u"Nazwa"_s);
    EXPECT_EQ(numbered(), u"a1 b2");

    // A requery must not count as closing. Close reports "a", so the row was still readable when
    // the callback ran.
    table._Requery(false, true, true);
    table.First();
    EXPECT_EQ(closed, QStringList());
    table.Close();
    EXPECT_EQ(closed, QStringList{u"a"_s});
}
