#include "payroll/lists/column_index.h"

#include "payroll/component_slots.h"
#include "platform/dataset/dataset.h"

using namespace Qt::StringLiterals;

std::vector<ListColumn> columnsOfIndex(const QByteArray &index) {
    std::vector<ListColumn> columns;
    for (const char byte : index.left(ComponentSlots::MaxPola)) {
        const int code = quint8(byte);
        if (code == 0)
            break;
        if (code > ComponentSlots::MaxPola)
            throw Exception(u"Błąd w definicji - pole \"Indeks\""_s);
        columns.push_back(code <= ComponentSlots::MaxSkladnik
                              ? ListColumn{rpSkladnik, code}
                              : ListColumn{rpSystemowe, code - ComponentSlots::MaxSkladnik});
    }
    return columns;
}

QByteArray indexOfColumns(std::span<const ListColumn> columns) {
    constexpr int size = 200; // of the stored field
    QByteArray index(size, '\0');
    for (size_t place = 0; place < columns.size(); ++place) {
        const auto [kind, slot] = columns[place];
        index[qsizetype(place)] = char(kind == rpSkladnik ? slot : ComponentSlots::MaxSkladnik + slot);
    }
    return index;
}

QString slotField(ListColumn column) {
    return column.kind == rpSkladnik ? u"X_ISkl%1"_s.arg(column.slot, 2, 10, QChar(u'0'))
                                     : u"X_ISys%1"_s.arg(column.slot, 3, 10, QChar(u'0'));
}

std::vector<ListColumn> allSlots() {
    std::vector<ListColumn> slots;
    for (int slot = 1; slot <= ComponentSlots::MaxSkladnik; ++slot)
        slots.push_back({rpSkladnik, slot});
    for (int slot = 1; slot <= ComponentSlots::MaxSystemowe; ++slot)
        slots.push_back({rpSystemowe, slot});
    return slots;
}

ListLayout ListLayout::of(const TDataSet &row) {
    ListLayout layout = {.X_Indeks = row[u"X_Indeks"].AsBytes()};
    for (const ListColumn slot : allSlots())
        layout.idIn(slot) = row.FieldByName(slotField(slot)).AsInteger();
    return layout;
}
