#pragma once

#include "foundation/addons/packed_record.h"
#include "platform/system/shared_memory.h"

// What the controls of a window are and hold, shared by the program that shows the window and its add-ons.

// One control. Its bytes are those of the earlier programs.
struct TControlInfo : PackedRecord {
    using PackedRecord::PackedRecord;

    static constexpr PackedText CType{0, 20};    // "button", "label" …
    static constexpr PackedText Name{21, 35};    // empty for a free entry
    static constexpr PackedText Parent{57, 35};  // a control, or the table of a field
    static constexpr PackedText Caption{93, 50}; // or what the kind needs: a filter, a detail table
    static constexpr PackedText FName{144, 35};  // the field that it shows
    static constexpr PackedInt L{180}, T{184}, W{188}, H{192};
    static constexpr PackedByte Enabled{196}, ReadOnly{197};
    static constexpr PackedByte Visible{198}; // more than a flag: see the window's use of it
    // Enabled and Visible of an entry that tells nothing of them. Who takes them for flags reads true.
    static constexpr quint8 unchanged = 2;
    static constexpr PackedInt Tag{199};     // by the kind
    static constexpr PackedByte New{203};    // it is added, not one that the window has
    static constexpr PackedByte Result{204}; // the window has answered
    static constexpr PackedText Text{205, 255};
    static constexpr PackedInt IntVal{461};
    static constexpr PackedDouble FloatVal{465};
    static constexpr int size = 473;

    bool isFree() const { return bytes[Name.at] == 0; }
    void clear() const { std::fill_n(bytes, size, quint8(0)); }
};

// What an add-on reads or writes of a control, or of a record's field.
enum ControlValue {
    textValue = 1,
    integerValue,
    flagValue,
    floatValue,
    dateValue,
    positionValue = 91,
    stateValue
};

class ControlTable {
public:
    static constexpr int MAXCONTROLS = 512; // the last entry

    static std::optional<ControlTable> ofWindow(const QString &window);

    TControlInfo operator[](int entry) const {
        return TControlInfo(block.data() + entry * TControlInfo::size);
    }

    int placeOf(const TControlInfo &entry) const {
        return int(entry.start() - block.data()) / TControlInfo::size;
    }

    // By the name as it is stored, cut to what fits. Letters count exactly.
    std::optional<TControlInfo> find(const QString &name) const;
    // The control's entry, else the first free one with the name written into it; none when the table is
    // full. Its control stays as the window has it.
    std::optional<TControlInfo> findOrAdd(const QString &name) const;
    // Fields of several tables may have one name, so these are known by their parent too.
    std::optional<TControlInfo> findOrAdd(const QString &name, const QString &parent) const;

private:
    template <typename Condition>
    std::optional<TControlInfo> firstWith(Condition &&holds) const;
    std::optional<TControlInfo> add(const QString &name) const; // none when the table is full

    explicit ControlTable(SharedMemory &&block) : block(std::move(block)) {}

    SharedMemory block;
};

// The lines of a control's list, which has a block of its own. The control's Tag holds the length.
void writeItemText(const QString &window, const QString &control, const QString &lines);
QString itemText(const QString &window, const QString &control, int length);
