// An add-on works on the windows of another program, which the test plays: it knows the shared memory by its
// bytes.

#include "interface/host.h"

#include "platform/system/machine.h"
#include "platform/system/shared_memory.h"
#include "support/session_name.h"

#include <QFileInfo>
#include <QtEndian>

#include <cstring>
#include <thread>

using namespace Qt::StringLiterals;

namespace {

constexpr int messageSize = 340, entrySize = 473, entries = 513;

class AddOn : public testing::Test {
protected:
    AddOn() {
        const QString name = QFileInfo(programFile()).completeBaseName();
        session = SharedMemory::openOrCreate(u"Addon_%1_working"_s.arg(name), 8);
        {
            const SharedMemory::Lock alone(*session); // other tests of this program run beside this one
            std::memcpy(session->data(), identifier.toLatin1(), 8);
            AddonIsWorking();
        }
        EXPECT_TRUE(InitMessageQueue());
        toHost = SharedMemory::open(identifier + u"_OutControlMessage"_s, 512 * messageSize);
        fromHost = SharedMemory::open(u"%1_%2ControlMessage"_s.arg(identifier, name), 512 * messageSize);
        EXPECT_TRUE(toHost && fromHost);
    }
    ~AddOn() override {
        std::fill_n(toHost->data(), messageSize, quint8(0));
        DestroyMessageQueue();
    }

    struct Message {
        int code, wParam, lParam;
        std::string form, name, text;

        bool operator==(const Message &) const = default;
    };
    static std::string textAt(const quint8 *place) {
        return {reinterpret_cast<const char *>(place) + 1, size_t(*place)};
    }
    // Takes the only message.
    Message request() const {
        quint8 *slot = toHost->data();
        const auto number = [slot](int at) { return qFromLittleEndian<qint32>(slot + at); };
        const Message message{number(72),   number(76),        number(80),
                              textAt(slot), textAt(slot + 36), textAt(slot + 84)};
        std::fill_n(slot, messageSize, quint8(0));
        return message;
    }

    static quint8 *entryOf(const SharedMemory &table, const std::string &name) {
        for (int entry = 0; entry < entries; ++entry)
            if (quint8 *bytes = table.data() + entry * entrySize; textAt(bytes + 21) == name)
                return bytes;
        return nullptr;
    }
    static std::optional<SharedMemory> tableOf(const QString &window) {
        return SharedMemory::open(u"%1_ControlInfo_%2"_s.arg(identifier, window), entries * entrySize);
    }

    static inline const QString identifier = sessionOfThisProcess();
    std::optional<SharedMemory> session, toHost, fromHost;
};

std::ostream &operator<<(std::ostream &stream, const auto &message) requires requires { message.wParam; }
{
    return stream << message.code << ' ' << message.wParam << ' ' << message.lParam << ' ' << message.form
                  << '|' << message.name << '|' << message.text;
}

} // namespace

TEST_F(AddOn, DescribesControlsAndAsksForWindows) {
    AddSpinEdit(u"Okno", u"Panel", u"ile", 10, 20, 300, 25, 1, 100, 0.5);
    AddComboBox(u"Okno", u"", u"kolor", u"żółty\r\nzielony", 1, 2, 3, 4);
    const auto table = tableOf(u"Okno"_s);
    ASSERT_TRUE(table);
    const quint8 *spin = entryOf(*table, "ile"), *combo = entryOf(*table, "kolor");
    ASSERT_TRUE(spin && combo);
    EXPECT_EQ(textAt(spin), "spinedit");
    EXPECT_EQ(textAt(spin + 57), "Panel");
    EXPECT_EQ(qFromLittleEndian<qint32>(spin + 188), 300);
    EXPECT_EQ(qFromLittleEndian<qint32>(spin + 199), 6'553'601);
    double increment = 0;
    std::memcpy(&increment, spin + 465, sizeof increment);
    EXPECT_EQ(increment, 0.5);
    EXPECT_TRUE(spin[196] && spin[198] && spin[203]); // works, is seen, and is new
    EXPECT_EQ(qFromLittleEndian<qint32>(combo + 199), 14);
    const auto items = SharedMemory::open(identifier + u"_ControlData_Okno_kolor"_s, 15);
    ASSERT_TRUE(items);
    EXPECT_STREQ(reinterpret_cast<const char *>(items->data()), "\xBF\xF3\xB3ty\r\nzielony");

    ShowForm(u"Okno", u"Zażółć", 10, 20, 300, 200);
    EXPECT_EQ(request(), (Message{1, 1'310'730, 13'107'500, "", "Okno", "Za\xBF\xF3\xB3\xE6"}));
    SetControlAsInt(u"Okno", u"ile", 7);
    EXPECT_EQ(request(), (Message{12, 2, 0, "Okno", "ile", ""}));
    EXPECT_EQ(qFromLittleEndian<qint32>(spin + 461), 7);
}

TEST_F(AddOn, TakesTheHostsAnswers) {
    AddEdit(u"Okno", u"", u"imie", 0, 0, 0, 0);
    const auto table = tableOf(u"Okno"_s);
    std::thread host([&] {
        while (qFromLittleEndian<qint32>(toHost->data() + 72) != 11)
            std::this_thread::yield();
        quint8 *edit = entryOf(*table, "imie");
        std::memcpy(edit + 205,
                    "\x04"
                    "Anna",
                    5);
        edit[204] = 1;
    });
    EXPECT_EQ(textOf(GetControlAsString, u"Okno", u"imie"), u"Anna");
    host.join();
    EXPECT_EQ(request(), (Message{11, 1, 0, "Okno", "imie", ""}));

    // A host that doesn't answer about a record costs half a second and gives nothing of an earlier answer.
    const auto records = tableOf(u"PMainF"_s);
    if (quint8 *answer = records ? entryOf(*records, "UI_GetFieldValue") : nullptr)
        qToLittleEndian<qint32>(5, answer + 461);
    EXPECT_EQ(GetFieldAsInteger(u"PRACOWNK", u"X_I"), 0);
    EXPECT_EQ(request(), (Message{13, 2, 0, "PRACOWNK", "X_I", ""}));
    SetSkladnik(u"Premia", 12.5, 0.125);
    EXPECT_EQ(textAt(entryOf(*tableOf(u"PMainF"_s), "UI_SetSkladnik") + 205), "1250;12;");
    request();

    quint8 *first = fromHost->data();
    std::memcpy(first, "\x04Okno", 5);
    std::memcpy(first + 36, "\x04imie", 5);
    qToLittleEndian<qint32>(3, first + 72);
    EXPECT_EQ(MessageCount(), 1);
    dadeve_control_message message;
    EXPECT_TRUE(GetMessage(&message));
    EXPECT_STREQ(message.Name, "imie");
    EXPECT_EQ(message.Msg, 3);
    EXPECT_FALSE(GetMessage(&message));
}
