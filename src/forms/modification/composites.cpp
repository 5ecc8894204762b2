/*
 * Describes the panels that hold several controls and translates between a control, its panel and
 * the stored name. The lookups search one constant table and give pointers into it, so nobody has
 * to free them.
 */
#include "forms/modification/composites.h"

#include "forms/control_tree.h"

#include <QWidget>

namespace {

constexpr Composite composites[] = {
    {.panel = u"pn_",
     .kind = u"dbdetail",
     .parts = {u"dg_"},
     .ownParts = {u"ds_", u"dn_"},
     .showsField = false},
    {.panel = u"pni_", .kind = u"dbgraphic", .parts = {u"img_"}},
    {.panel = u"pnm_", .kind = u"dblibmemo", .parts = {u"dbm_", u"btn_"}},
};

} // namespace

const Composite *Composite::of(QStringView nameOfPanel) {
    // The underscore keeps the prefixes apart: "pni_X" doesn't begin with "pn_", so the order of
    // the table doesn't matter.
    for (const Composite &composite : composites)
        if (nameOfPanel.startsWith(composite.panel))
            return &composite;
    return nullptr;
}

const Composite *Composite::ofKind(QStringView kind) {
    const auto found = std::ranges::find(composites, kind, &Composite::kind);
    return found == std::end(composites) ? nullptr : found;
}

QString storedName(const QString &control) {
    const Composite *const composite = Composite::of(control);
    return composite ? control.sliced(composite->panel.size()) : control;
}

QWidget &panelOf(QWidget &control) {
    QWidget *const parent = parentControl(control);
    const Composite *const composite = parent ? Composite::of(parent->objectName()) : nullptr;
    const auto isPart = [&](QStringView prefix) {
        // Unused places in parts are empty, and every name starts with an empty text; without this
        // test any child of such a panel would count.
        return !prefix.isEmpty() && control.objectName().startsWith(prefix);
    };
    return composite && std::ranges::any_of(composite->parts, isPart) ? *parent : control;
}
