/*
 * Finds what a user can pick while he modifies a form: neighbours in line, possible parents,
 * tables and their data sources. The functions keep no state and walk the live widgets, components
 * and data modules at each call.
 */
#include "forms/modification/control_lists.h"

#include "forms/data/db_grid.h"
#include "forms/modification/sizing_handles.h"
#include "forms/x_form.h"
#include "foundation/lib_text.h"
#include "platform/dataset/data_source.h"
#include "tables/rado_table.h"
#include "tables/table_module.h"

#include <QGroupBox>
#include <QTabWidget>

namespace {

// Panels and pages are plain widgets.
bool holdsControls(const QWidget &control) {
    // Asked first, so that a grid counts whatever the tests below would say.
    if (dynamic_cast<const TRDBGrid *>(&control))
        return true;
    if (dynamic_cast<const FittedControl *>(&control))
        return false;
    // Comparing meta-objects admits just the plain class: a QLabel is a QFrame too, but has a
    // meta-object of its own. The casts for group boxes and tab widgets also admit derived
    // classes.
    return control.metaObject() == &QWidget::staticMetaObject ||
           (control.metaObject() == &QFrame::staticMetaObject && !isBevel(control)) ||
           qobject_cast<const QGroupBox *>(&control) || qobject_cast<const QTabWidget *>(&control);
}

bool showsTable(const TDataSource &source, const QString &table) {
    const auto *const shown = dynamic_cast<const RADOTable *>(source.DataSet());
    return shown && shown->_OutTableName.compare(table, Qt::CaseInsensitive) == 0;
}

TDataSource *sourceAmong(const TComponent &owner, const QString &table) {
    for (int place = 0; place < owner.ComponentCount(); ++place)
        if (auto *source = dynamic_cast<TDataSource *>(owner.Components(place));
            source && showsTable(*source, table))
            return source;
    return nullptr;
}

} // namespace

QWidget *FindControlAtCoord(const QWidget &parent, const QWidget &control, Side side) {
    // isHidden tells of controls hidden on purpose; those on a page that isn't shown now still
    // count.
    for (QWidget *other : parent.findChildren<QWidget *>(Qt::FindDirectChildrenOnly))
        if (other != &control && !other->isWindow() && !other->isHidden() &&
            !SizingHandles::isPartOf(*other) && areAligned(side, control.geometry(), other->geometry()))
            return other;
    return nullptr;
}

void MyGetControls(const QWidget &parent, QStringList &names) {
    for (const QWidget *control : parent.findChildren<QWidget *>(Qt::FindDirectChildrenOnly)) {
        // Windows and sizing handles are left out with everything inside them.
        if (control->isWindow() || SizingHandles::isPartOf(*control))
            continue;
        if (isControl(*control) && holdsControls(*control))
            names += control->objectName();
        // Goes deeper even where the control itself wasn't listed, so holders within it are found
        // too.
        MyGetControls(*control, names);
    }
}

QStringList namesOfTables() {
    QStringList names;
    for (const RADOTable *table : tablesOfAllModules())
        if (!table->_OutTableName.isEmpty())
            names += Lib::PLUpperCase(table->_OutTableName);
    // The names are in capitals by now, so those that differed only in case fall together.
    names.removeDuplicates();
    return names;
}

TDataSource *FindDataSource(const TXForm &form, const QString &table) {
    if (table.isEmpty())
        return nullptr;
    TDataSource *source = sourceAmong(form.Components, table);
    // The form comes first; once a source is found, the remaining modules are passed over.
    for (const TDataModule *module : TDataModule::all())
        if (!source)
            source = sourceAmong(*module, table);
    return source;
}
