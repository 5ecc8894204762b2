// How documents list the pay items of a contract.

#include "documents/contracts/pay_item_list.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace {

constexpr int amount = int(ComponentValueType::amount), quantity = int(ComponentValueType::quantity),
              percentage = int(ComponentValueType::percentage), yesOrNo = int(ComponentValueType::yesOrNo);

// The defaults describe an amount with two decimals that is printed as given, so a case names only
// what differs.
struct Component {
    QStringView name = u"Premia";
    int printed = PrintedValue::given;
    int givenType = amount, computedType = amount;
    int decimals = 2;
    bool printsDescription = false;
    int id = 1;
};

ContractPayItem item(const Component &which, double given, double computed = 0) {
    ComponentDefinition component;
    component.X_I = which.id;
    component.Nazwa = which.name.toString();
    component.Opis = u"roczna & <stała>"_s;
    component.DD = which.printed;
    component.Typ_pola_Wz = which.givenType;
    component.Typ_pola_Ww = which.computedType;
    component.Prec = which.decimals;
    component.D_Opis = which.printsDescription;
    return {std::make_shared<const ComponentDefinition>(component), given, Money::fromDouble(computed)};
}

using Items = std::vector<ContractPayItem>;

// The lines that hold something, as "name value".
QStringList listed(PayItemList list) {
    QStringList lines;
    // Each piece after the first begins with a row. A padding row comes out as a lone space and is
    // left out.
    for (const QString &row : payItemTable(list).split(u"<tr><td valign=top>"_s).sliced(1)) {
        const QString line =
            row.section(u"</td></tr>"_s, 0, 0).replace(u"</td><td align=right valign=top>"_s, u" "_s);
        if (line != u" ")
            lines += line;
    }
    return lines;
}

TEST(PayItemList, ValuesAreWrittenByTheirTypeAndLeftOutWhenZero) {
    // Amounts are rounded to their decimals: 1234.5 with none becomes 1 235. A quantity of
    // 0.0000004 and a percentage of 0.00004 count as zero, but a "no" is listed. A computed amount
    // of 0 is still written when the given type is yes or no. The "#" in a name is escaped, so
    // that #AON# there can't pass for a tag of the document.
    const struct {
        Component component;
        double given, computed;
        QStringView line; // empty: not listed
    } cases[] = {
        {{}, 5000, 0, u"- <b>Premia</b>: #AON#5\u00A0000,00#AOF#&nbsp;zł"},
        {{.decimals = 0}, 1234.5, 0, u"- <b>Premia</b>: #AON#1\u00A0235#AOF#&nbsp;zł"},
        {{.givenType = quantity}, 0.5, 0, u"- <b>Premia</b>: #AON#0,5#AOF#"},
        {{.givenType = quantity}, 0.0000004, 0, u""},
        {{.givenType = percentage}, 12.5, 0, u"- <b>Premia</b>: #AON#12,5#AOF#&nbsp;%"},
        {{.givenType = percentage}, 0.00004, 0, u""},
        {{.givenType = yesOrNo}, 0, 0, u"- <b>Premia</b>: #AON#Nie#AOF#"},
        {{.printed = PrintedValue::none}, 5000, 5000, u""},
        {{.printed = PrintedValue::computed, .computedType = quantity},
         0,
         7,
         u"- <b>Premia</b>: #AON#7#AOF#"},
        {{.printed = PrintedValue::computed, .givenType = yesOrNo},
         1,
         0,
         u"- <b>Premia</b>: #AON#0,00#AOF#&nbsp;zł"},
        {{.name = u"<b>#AON#"}, 1, 0, u"- <b>&lt;b&gt;&#35;AON&#35;</b>: #AON#1,00#AOF#&nbsp;zł"},
    };
    for (const auto &each : cases) {
        const Items items = {item(each.component, each.given, each.computed)};
        EXPECT_EQ(listed({.items = items}).join(u'|'), each.line);
    }
}

TEST(PayItemList, DescriptionFollowsTheNameOrReplacesIt) {
    const Items items = {item({.printsDescription = true}, 1), item({.name = u"Stała"}, 2)};
    EXPECT_EQ(listed({.items = items, .withValues = false}),
              QStringList({u"- <b>Premia</b> - roczna &amp; &lt;stała&gt;: "_s, u"- <b>Stała</b>: "_s}));
    // The description replaces the name just where the component prints its description; the
    // second item has the same description but keeps its name.
    EXPECT_EQ(listed({.items = items, .withDescriptions = true, .withValues = false}),
              QStringList({u"roczna &amp; &lt;stała&gt;: "_s, u"- <b>Stała</b>: "_s}));
}

TEST(PayItemList, OnlyWhatIsNewOrChangedSinceTheTermsBefore) {
    // Items are matched by id, not by place or name. Id 2 is still 100 and drops out, id 1 rose
    // from 5000 to 5500, and id 9 is new even though its 7 equals the value of id 3. The empty
    // entry has no definition and must be passed over.
    const Items before = {item({.id = 1}, 5000), item({.id = 2}, 100), {}, item({.id = 3}, 7)};
    const Items now = {item({.name = u"taka sama", .id = 2}, 100), item({.name = u"wyższa", .id = 1}, 5500),
                       item({.name = u"nowa", .id = 9}, 7)};
    EXPECT_EQ(listed({.items = now, .previous = before, .withValues = false}),
              QStringList({u"- <b>wyższa</b>: "_s, u"- <b>nowa</b>: "_s}));
    EXPECT_TRUE(listed({.items = before, .previous = before}).isEmpty());
}

TEST(PayItemList, BothColumnsHaveARowForEachItemUpToTen) {
    // Cuts the markup where the second column begins, then counts the rows and the named items on
    // either side.
    const auto rows = [](size_t items, size_t printed) {
        Items all(items, item({.printed = PrintedValue::none}, 1));
        std::fill_n(all.begin(), printed, item({}, 1));
        QList<qsizetype> result;
        for (const QString &column : payItemTable({.items = all}).split(u"VALIGN=top WIDTH"_s))
            result << column.count(u"<tr><td valign=top>"_s) << column.count(u"Premia"_s);
        return result;
    };
    // Items that aren't printed leave blank rows, so 3 items with 2 printed make 3 rows in both
    // columns. With 12 there are 10 rows each, and the last 2 items go into the second column.
    EXPECT_EQ(rows(3, 2), QList<qsizetype>({3, 2, 3, 0}));
    EXPECT_EQ(rows(12, 12), QList<qsizetype>({10, 10, 10, 2}));
}

} // namespace
