// register_list: keeps docs/register_list.md true. People write there what a register holds; whose details it
// has and which right governs it come from the table data.
//
//     register_list PAGE [--check]      with --check it writes nothing and fails when the page is out of date

#include "main/rights/right_tables.h"
#include "registers.h"

#include <QFile>
#include <QSet>

#include <iostream>

using namespace Qt::StringLiterals;
using namespace tables;

namespace {

// Where the rules of a register ask for a right that its table doesn't tell.
const std::map<QStringView, QStringView> ruledOtherwise = {
    {u"PRAWA DOSTĘPU", u"GRUPY PRAW DOSTĘPU"},          // main/rights/table_right_rows.cpp
    {u"USTAWIENIA UŻYTKOWNIKA", u"GRUPY PRAW DOSTĘPU"}, // main/settings/user_settings.cpp
    {u"WARTOŚCI SKŁADNIKÓW", u"POZYCJE LISTY"},         // payroll/positions/stored_value_rights.h
    {u"WARTOŚCI PÓL SYSTEMOWYCH", u"POZYCJE LISTY"},
};

QString quoted(QStringView name) { return u"\"%1\""_s.arg(name); }

// As the exports decide (interface/r_api_editing.cpp).
QString rightOf(const Component &component, const std::map<QStringView, Register> &registers) {
    const QStringView name = component.outwardName;
    if (const auto ruled = ruledOtherwise.find(name); ruled != ruledOtherwise.end())
        return quoted(ruled->second);
    if (CheckPlaceRTb(name))
        return u"own"_s;
    if (onlyAdministratorWrites(component.table))
        return u"ADMIN"_s;
    if (decidesRights(component.table))
        return quoted(u"GRUPY PRAW DOSTĘPU");
    QStringList governing;
    for (const auto &[other, row] : registers)
        if (sameName(row.component->table, component.table) && CheckPlaceRTb(other))
            governing += quoted(other);
    return governing.join(u" or "_s);
}

QString masterOf(const Register &row) {
    const QStringView source = row.component->master.source;
    const Found master = source.isEmpty() ? Found() : findSource(*row.module, source);
    return master && !master.component->outwardName.isEmpty() ? quoted(master.component->outwardName)
                                                              : QString();
}

// The page with its last two columns as the data has them; names what is missing or unknown.
QString broughtUpToDate(const QString &page, QStringList &faults) {
    const std::map<QStringView, Register> registers = allRegisters();
    QSet<QStringView> listed;
    QStringList lines = page.split(u'\n');
    for (QString &line : lines) {
        if (!line.startsWith(u"| \""))
            continue;
        const QStringList cells = line.split(u'|');
        const QString name = cells[1].trimmed().remove(u'"');
        const auto found = registers.find(name);
        if (found == registers.end() || cells.size() < 3 || cells[2].trimmed().isEmpty()) {
            faults += name + (found == registers.end() ? u" is no register"_s : u" lacks what it holds"_s);
            continue;
        }
        if (listed.contains(found->first))
            faults += name + u" stands there twice"_s;
        listed.insert(found->first);
        line = u"| \"%1\" | %2 | %3 | %4 |"_s.arg(name, cells[2].trimmed(), masterOf(found->second),
                                                  rightOf(*found->second.component, registers));
    }
    for (const auto &[name, row] : registers)
        if (!listed.contains(name))
            faults += u"%1 is missing: write | \"%1\" | what it holds | at its place"_s.arg(name);
    return lines.join(u'\n');
}

} // namespace

int main(int argc, char **argv) {
    QFile file(QFile::decodeName(argc > 1 ? argv[1] : ""));
    if (!file.open(QFile::ReadOnly)) {
        std::cerr << "register_list PAGE [--check]\n";
        return 2;
    }
    const QString page = QString::fromUtf8(file.readAll());
    file.close();
    QStringList faults;
    const QString renewed = broughtUpToDate(page, faults);
    if (renewed != page && argc > 2)
        faults += u"The page is out of date. Renew it with: %1 %2"_s.arg(QFile::decodeName(argv[0]),
                                                                         file.fileName());
    else if (renewed != page && (!file.open(QFile::WriteOnly) || file.write(renewed.toUtf8()) < 0))
        faults += file.errorString();
    for (const QString &fault : faults)
        std::cerr << fault.toStdString() << '\n';
    return faults.isEmpty() ? 0 : 1;
}
