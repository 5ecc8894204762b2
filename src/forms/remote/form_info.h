#pragma once

#include "foundation/addons/packed_record.h"

#include <QRect>

// What a window tells the host of a remote view.
enum class FormNews : quint8 {
    started = 1,
    closed,
    activated,
    deactivated,
    resized,
    picture, // its data lie in the block beside the record, as those of the next four
    changedPicture,
    menu,
    list,
    date,
    cursor = 13,
    hint,
    comboItems = 20,
    fileWanted = 22,
    fileRequest = 24,
    folderWanted = 29,
    helpWanted = 31,
};

// The record that all windows share with the host. Its bytes are those of the earlier programs; two more from
// 21 on, once for a cursor, stay 0.
struct TFormInfo : PackedRecord {
    using PackedRecord::PackedRecord;

    static constexpr PackedByte Msg{0}; // 0 once the host has read the record
    static constexpr PackedInt Handle{1}, Left{5}, Top{9}, Width{13}, Height{17};
    static constexpr PackedByte Long{23}; // how much of the record is used
    static constexpr PackedInt XPos{24}, YPos{28};
    static constexpr PackedByte BorderStyle{32}, Modal{33}, Main{34};
    static constexpr PackedText Name{35, 16}, Caption{52, 64};
    static constexpr int size = 117;

    struct Values {
        int handle = 0;
        QRect place;
        QString caption, name;
        int x = 0;
        quint8 borderStyle = 0, modal = 0, main = 0;
    };
    void tell(FormNews news, const Values &values) const;
};
