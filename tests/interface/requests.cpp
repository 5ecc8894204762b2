// A host prints what an employee asks for.

#include "interface/printed_page.h"
#include "interface/table_host.h"

using namespace Qt::StringLiterals;

namespace {

// Lets a test add a row in one call. The handle it returns stays on the new row, from which the
// test reads the card's key.
struct HostWithRequests : HostAtWork {
    static int insert(const dadeve_char *table,
                      std::initializer_list<std::pair<const dadeve_char *, const dadeve_char *>> values) {
        const int handle = OpenTable(table, false);
        EXPECT_TRUE(succeeded(TableInsert(handle)));
        for (const auto &[field, value] : values)
            SetTableFieldAsString(handle, field, value);
        EXPECT_TRUE(succeeded(TablePost(handle)));
        return handle;
    }
};

TEST_F(HostWithRequests, TimeOffIsAskedForOnADayOfTheCard) {
    insert(u"PRACOWNICY", {{u"Nazwisko", u"Nowak"}, {u"Imie", u"Anna"}});
    ASSERT_TRUE(succeeded(CreateMakiety()));
    GetKartaPracy(2025, 10, nullptr);
    const int cards = insert(u"KARTA PRACY", {});

    const int requests = OpenTable(u"WNIOSKI KARTY PRACY", false);
    // No request has been entered yet, so the document is refused with a reason.
    EXPECT_TRUE(refusedWith(PreviewMakieta(162, u"", u"", nullptr), u"Nie wybrano wniosku"_s));
    // The card's key and day 17 choose whose requests the table shows, and they take effect with
    // TableRequery. The request entered next is given only hours, yet it is printed with
    // 17-10-2025: the day comes from the parameter, the month and year from the card loaded above.
    SetTableParam(requests, u"IKarty", variant(textIn(cards, u"X_I").toInt()));
    SetTableParam(requests, u"NDzien", variant(17));
    TableRequery(requests);
    insert(u"WNIOSKI KARTY PRACY", {{u"OD", u"08:00"}, {u"DO", u"10:30"}, {u"IL_GODZ", u"02:30"}});
    const QString page = printed(162);
    for (const QStringView shown : {u"17-10-2025", u"<B>02:30</B>, w czasie od <B>08:00</B> do <B>10:30</B>"})
        EXPECT_TRUE(page.contains(shown)) << page.toStdString();
}

} // namespace
