#include "foundation/addons/control_table.h"

#include "foundation/main_var.h"
#include "platform/system/code_page_1250.h"

using namespace Qt::StringLiterals;

namespace {

QString itemBlock(const QString &window, const QString &control) {
    return u"%1ControlData_%2_%3"_s.arg(MainVar::mainAddonPrefix, window, control);
}

} // namespace

std::optional<ControlTable> ControlTable::ofWindow(const QString &window) {
    auto block = SharedMemory::openOrCreate(u"%1ControlInfo_%2"_s.arg(MainVar::mainAddonPrefix, window),
                                            (MAXCONTROLS + 1) * TControlInfo::size);
    return block ? std::optional(ControlTable(std::move(*block))) : std::nullopt;
}

template <typename Condition>
std::optional<TControlInfo> ControlTable::firstWith(Condition &&holds) const {
    for (int entry = 0; entry <= MAXCONTROLS; ++entry)
        if (const TControlInfo control = (*this)[entry]; holds(control))
            return control;
    return std::nullopt;
}

std::optional<TControlInfo> ControlTable::find(const QString &name) const {
    const QString stored = asStored(name, TControlInfo::Name); // by what is left of it in the table
    if (stored.isEmpty())
        return std::nullopt;
    return firstWith([&](const TControlInfo &control) { return control[TControlInfo::Name] == stored; });
}

// Entries that were freed leave gaps, so a name is looked for in the whole table before a free place is
// taken.
std::optional<TControlInfo> ControlTable::findOrAdd(const QString &name) const {
    const auto known = find(name);
    return known ? known : add(name);
}

std::optional<TControlInfo> ControlTable::findOrAdd(const QString &name, const QString &parent) const {
    const QString stored = asStored(name, TControlInfo::Name),
                  storedParent = asStored(parent, TControlInfo::Parent);
    const auto known = firstWith([&](const TControlInfo &control) {
        return control[TControlInfo::Name] == stored && control[TControlInfo::Parent] == storedParent;
    });
    if (known)
        return known;
    const auto added = add(name);
    if (added)
        added->set(TControlInfo::Parent, parent);
    return added;
}

std::optional<TControlInfo> ControlTable::add(const QString &name) const {
    const auto free = firstWith([](const TControlInfo &control) { return control.isFree(); });
    if (free) {
        free->clear();
        free->set(TControlInfo::Name, name);
        free->set(TControlInfo::Enabled, TControlInfo::unchanged);
        free->set(TControlInfo::Visible, TControlInfo::unchanged);
    }
    return free;
}

void writeItemText(const QString &window, const QString &control, const QString &lines) {
    const QByteArray text = toCodePage1250(lines);
    if (const auto block = SharedMemory::openOrCreate(itemBlock(window, control), text.size() + 1))
        std::ranges::copy(text, block->data());
}

QString itemText(const QString &window, const QString &control, int length) {
    const auto block = SharedMemory::open(itemBlock(window, control), 1);
    if (!block || length <= 0)
        return {};
    return fromCodePage1250(
        {reinterpret_cast<const char *>(block->data()), std::min<qsizetype>(length, block->size())});
}
