// The memory that add-ons share with the program on whose windows they work.

#include "foundation/addons/addon_session.h"
#include "foundation/addons/control_table.h"
#include "foundation/main_var.h"
#include "support/session_name.h"

#include <gmock/gmock.h>

#include <thread>

using namespace Qt::StringLiterals;

namespace {

class AddonChannel : public testing::Test {
protected:
    AddonChannel() { beginHostSession(sessionOfThisProcess()); }
    ~AddonChannel() override {
        endAddonSession();
        UI_DestroyMessageQueue();
        MainVar::mainAddonPrefix.clear();
    }

    static QString block(const QString &name) { return MainVar::mainAddonPrefix + name; }
};

} // namespace

TEST_F(AddonChannel, MessagesOfTwoProgramsGetThroughWhole) {
    admitAddon(u"Demo"_s);
    UI_AddonIsWorking(u"Demo"_s);
    ASSERT_TRUE(UI_InitMessageQueue());
    const auto fromHost = MessageQueue::open(block(u"DemoControlMessage"_s)),
               toHost = MessageQueue::open(block(u"OutControlMessage"_s));
    ASSERT_TRUE(fromHost && toHost);

    EXPECT_FALSE(UI_GetMessage());
    EXPECT_TRUE(fromHost->put({u"Okno"_s, QString(40, u'ż'), 3, -1, 7, u"Zażółć"_s}));
    EXPECT_EQ(UI_MessageCount(), 1);
    const auto taken = UI_GetMessage();
    ASSERT_TRUE(taken);
    EXPECT_EQ(taken->Name, QString(35, u'ż'));
    EXPECT_EQ(taken->SParam, u"Zażółć");
    EXPECT_EQ(taken->WParam, -1);

    // More than fit: the writer waits for the reader.
    constexpr int many = 3 * MessageQueue::MAXCONTROLMSG;
    std::thread addon([] {
        for (int number = 1; number <= many; ++number)
            UI_SendMessage({.Msg = number});
    });
    for (int number = 1; number <= many;) {
        const auto message = toHost->take();
        if (!message)
            continue;
        ASSERT_EQ(message->Msg, number);
        ++number;
    }
    addon.join();

    UI_DestroyMessageQueue();
    EXPECT_FALSE(UI_SendMessage({.Msg = 1}));
    EXPECT_EQ(UI_MessageCount(), 0);
}

TEST_F(AddonChannel, AnEntryIsKnownByItsNameBehindAGap) {
    const auto table = ControlTable::ofWindow(u"Okno/1"_s);
    ASSERT_TRUE(table);
    for (const QString &name : {u"a"_s, u"b"_s})
        table->findOrAdd(name)->set(TControlInfo::Caption, name);
    (*table)[0].clear();
    EXPECT_EQ((*table->findOrAdd(u"b"_s))[TControlInfo::Caption], u"b");
    EXPECT_TRUE((*table)[0].isFree());

    const QString longName(50, u'n');
    table->findOrAdd(longName);
    EXPECT_TRUE(table->find(longName.left(35)));
    EXPECT_TRUE(table->findOrAdd(u"Kod"_s, u"PRACOWNK"_s));
    table->findOrAdd(u"Kod"_s, u"FIRM"_s)->set(TControlInfo::Caption, u"firmy"_s);
    EXPECT_EQ((*table->findOrAdd(u"Kod"_s, u"PRACOWNK"_s))[TControlInfo::Caption], u"");

    for (int number = 0; number <= ControlTable::MAXCONTROLS; ++number)
        table->findOrAdd(u"k%1"_s.arg(number));
    EXPECT_FALSE(table->findOrAdd(u"one too many"_s));

    // What another program wrote can't lead beyond the field.
    TControlInfo spoilt = (*table)[5];
    const auto other = SharedMemory::open(block(u"ControlInfo_Okno/1"_s), 1);
    other->data()[5 * TControlInfo::size + TControlInfo::CType.at] = 255;
    EXPECT_EQ(spoilt[TControlInfo::CType].size(), TControlInfo::CType.capacity);
}

TEST_F(AddonChannel, ALongerListTakesThePlaceOfAShorterOne) {
    writeItemText(u"Okno"_s, u"lista"_s, u"a"_s);
    const QString items = u"żółty\r\nzielony\r\n"_s.repeated(1000);
    writeItemText(u"Okno"_s, u"lista"_s, items);
    EXPECT_EQ(itemText(u"Okno"_s, u"lista"_s, int(items.size())), items);
    EXPECT_EQ(itemText(u"Okno"_s, u"brak"_s, 10), u"");
}

TEST_F(AddonChannel, TheHostHearsOfASilentAddOnAfterFiveMinutes) {
    Silence silence;
    int seconds = 1;
    while (!silence.addSecond())
        ++seconds;
    EXPECT_EQ(seconds, 301);
    silence.addSecond();
    silence.end();
    for (seconds = 1; !silence.addSecond();)
        ++seconds;
    EXPECT_EQ(seconds, 301);
}
