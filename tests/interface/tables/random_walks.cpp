// Programs made by chance go through a table with loops within each other, which change what it is sorted by,
// add and delete rows, search, count, break off and set filters. What each loop must meet follows from a
// plain rule.
//
// DADEVE_WALKS=FIRST-LAST runs those programs in place of the usual few, and tells the steps of one that is
// alone.

#include "interface/table_host.h"

#include <iostream>
#include <map>
#include <random>
#include <set>

using namespace Qt::StringLiterals;

namespace {

using Keys = std::vector<int>;

// Runs one program on the real table and keeps in rows what that table should hold. All choices
// come from the seeded generator, so a seed always leads to the same choices.
class RandomProgram {
public:
    RandomProgram(int banks, unsigned seed, bool tells) : banks(banks), chance(seed), tells(tells) {}

    // Gives the first fault, or nothing.
    QString run() {
        // Makes 3 to 7 rows, then 2 to 5 steps, of which six in nine are loops. The first fault
        // ends the program.
        for (int rows = 3 + below(5); rows > 0; --rows)
            add();
        for (int steps = 2 + below(4); steps > 0 && fault.isEmpty(); --steps)
            oneOf({{[&] { loop(0); }, 6}, {[&] { change(); }, 2}, {[&] { look(); }, 1}});
        return fault;
    }

private:
    struct Choice {
        std::function<void()> step;
        int weight;
    };
    struct Row {
        QString name;
        bool isShown; // also by the filter
    };
    // The row on which a running loop stands. isReplaced is set by stop() once something else has
    // stopped on that row, and the loop then gives up.
    struct OpenLoop {
        int at;
        bool isReplaced = false;
    };
    // One direction as three calls of the interface, so that loop() is written once for both.
    struct Way {
        QString name;
        decltype(&TableFirst) begin;
        decltype(&TableEOF) hasEnded;
        decltype(&TableNext) step;
    };

    int below(int limit) { return int(chance() % unsigned(limit)); }
    bool sometimes(int percent) { return below(100) < percent; }
    // Draws a number below the sum of the weights and takes them off in turn until it falls below
    // 0. With weights 6, 2 and 1 a draw of 7 becomes 1, then -1, so the second step runs.
    void oneOf(const std::vector<Choice> &choices) {
        int total = 0;
        for (const Choice &each : choices)
            total += each.weight;
        int chosen = below(total);
        for (const Choice &each : choices)
            if ((chosen -= each.weight) < 0)
                return each.step();
    }
    void tell(const QString &step) const {
        if (tells)
            std::cout << QString(depth * 4, u' ').toStdString() << step.toStdString() << std::endl;
    }

    int current() const { return GetTableFieldAsInteger(banks, u"X_I"); }
    // Notes the move even if the row is not found, so that the loop around it looks for its own
    // row again.
    bool goTo(int key) {
        hasLeft = true;
        return TableLocate(banks, u"X_I", variant(key), false);
    }
    bool isShown(int key) const {
        const auto row = rows.find(key);
        return row != rows.end() && (!isFiltered || row->second.isShown);
    }
    // The map sorts by name, as the table does after TableOrder(). This needs names that never
    // repeat, which newName() sees to.
    Keys shown() const { // in their order
        std::map<QString, int> byName;
        for (const auto &[key, row] : rows)
            if (isShown(key))
                byName[row.name] = key;
        Keys keys;
        for (const auto &[name, key] : byName)
            keys.push_back(key);
        return keys;
    }
    // Gives 0 if no row is shown, which the callers take as nothing to do.
    int anyRow() {
        const Keys keys = shown();
        return keys.empty() ? 0 : keys[size_t(below(int(keys.size())))];
    }

    bool isLoopAt(int key) const { return std::ranges::count(open, key, &OpenLoop::at) > 0; }
    // A further loop that stops on a row takes the place of the one that stands there.
    void stop() {
        for (OpenLoop &loop : open)
            loop.isReplaced |= loop.at == current();
    }

    // --- Single steps

    void set(const char16_t *field, const QString &value) const {
        EXPECT_TRUE(SetTableFieldAsString(banks, field, wide(value))) << lastError().toStdString();
    }
    // The random letter lets a row land anywhere in the order, and the counter behind it keeps
    // names apart, as in D0007.
    QString newName() { return u"%1%2"_s.arg(QChar(u'A' + below(26))).arg(++names, 4, 10, QChar(u'0')); }
    void post() const { EXPECT_TRUE(TablePost(banks)) << lastError().toStdString(); }
    void add() {
        constexpr size_t most = 30; // loops within each other that add would never come to their end
        if (rows.size() >= most)
            return;
        hasLeft = true;
        // The filter in loop() asks for Swift='S', so isShown and the Swift written below have to
        // go together.
        const Row row = {newName(), sometimes(70)};
        EXPECT_TRUE(TableInsert(banks)) << lastError().toStdString();
        set(u"Nazwa", row.name);
        set(u"Nr_banku", u"2030%1"_s.arg(names, 4, 10, QChar(u'0')));
        set(u"Swift", row.isShown ? u"S"_s : u"T"_s);
        post();
        rows[current()] = row;
        tell(u"adds %1 %2"_s.arg(current()).arg(row.name));
    }
    // Nazwa is what the table is sorted by, so this moves the row, perhaps from under a loop. If
    // the row is already current, goTo() is not called and hasLeft stays as it was: a loop that
    // renames its own row must go on from there unaided.
    void rename(int key) {
        if (key == 0 || (current() != key && !goTo(key)))
            return;
        Row &row = rows[key];
        row.name = newName();
        tell(u"renames %1 to %2"_s.arg(key).arg(row.name));
        EXPECT_TRUE(TableEdit(banks)) << lastError().toStdString();
        set(u"Nazwa", row.name);
        post();
    }
    void remove(int key) { // but none on which a loop stands
        if (key == 0 || isLoopAt(key) || !goTo(key))
            return;
        tell(u"deletes %1"_s.arg(key));
        EXPECT_TRUE(TableDelete(banks)) << lastError().toStdString();
        rows.erase(key);
    }
    void change() {
        oneOf({{[&] { add(); }, 3},
               {[&] { rename(current()); }, 3},
               {[&] { rename(anyRow()); }, 1},
               {[&] { remove(anyRow()); }, 1},
               {[&] { TableRequery(banks); }, 1}});
    }
    void look() {
        const int key = anyRow();
        if (key == 0)
            return;
        EXPECT_TRUE(goTo(key));
        // From his own row he would go on.
        const int neighbour = isLoopAt(key) ? 3 : below(4);
        tell(u"looks at %1%2"_s.arg(key).arg(neighbour == 0   ? u" and the next one"_s
                                             : neighbour == 1 ? u" and the one before"_s
                                                              : QString()));
        // 0 steps on, 1 steps back, 2 and 3 only look.
        if (neighbour >= 2)
            return;
        (neighbour == 0 ? TableNext : TablePrior)(banks);
        // The step may have ended on a row where a loop stands, which then counts as replaced.
        stop();
    }

    // --- Loops

    void body(const std::vector<int> &plan, int depth) {
        for (const int step : plan)
            switch (step) {
            case 0:
                add();
                break;
            case 1:
                rename(current());
                break;
            case 2:
                look();
                break;
            case 3:
                change();
                break;
            case 4:
                if (depth < 2)
                    loop(depth + 1);
                break;
            default:
                break;
            }
    }

    // Draws direction, start, filter, deleting and breaking off, then walks the table as a caller
    // would. The expected rows are taken after the filter is set and before the first row is met;
    // what changes later is allowed for in check().
    void loop(int level) {
        const Way ways[] = {{u"up"_s, TableFirst, TableEOF, TableNext},
                            {u"down"_s, TableLast, TableBOF, TablePrior}};
        const Way &way = ways[sometimes(20)];
        // A filter is set only if none is on, so the loop that sets it is also the one that lifts
        // it.
        const bool deletes = way.begin == TableFirst && sometimes(20), filters = !isFiltered && sometimes(15);
        const int breaksOffAfter = sometimes(30) ? 1 + below(4) : 1000;
        std::vector<int> plan;
        for (int steps = below(4 - level); steps > 0; --steps)
            plan.push_back(below(5));
        if (filters) {
            isFiltered = true;
            TableFilter(banks, u"Swift='S'", u"");
        }
        Keys expected = shown();
        const int from = way.begin == TableFirst && sometimes(20) ? anyRow() : 0;
        if (from != 0)
            expected.erase(expected.begin(), std::ranges::find(expected, from));
        tell(u"loop %1%2%3%4%5"_s.arg(
            way.name, from ? u" from %1"_s.arg(from) : QString(), deletes ? u", deletes"_s : QString(),
            filters ? u", filtered"_s : QString(),
            breaksOffAfter < 1000 ? u", breaks off after %1"_s.arg(breaksOffAfter) : QString()));
        // Holds hidden rows too, so a key missing here belongs to a row added while the loop was
        // running.
        const std::set<int> before = [&] {
            std::set<int> keys;
            for (const auto &[key, row] : rows)
                keys.insert(key);
            return keys;
        }();
        ++depth;
        hasLeft = true;
        Keys met;
        if (from != 0) {
            goTo(from);
            stop();
        } else {
            way.begin(banks);
        }
        bool isWhole = true;
        while (!way.hasEnded(banks)) {
            const int key = current();
            met.push_back(key);
            tell(u"at %1"_s.arg(key));
            // With at most 30 rows, 1000 stops mean that the loop would never end. isWhole stays
            // true, so check() can still report the rows met again and again.
            if (met.size() > 1000 || !fault.isEmpty())
                break;
            // With a limit of 2 the loop breaks off on its third row. It leaves the table standing
            // there, so a loop around it on that row is replaced.
            if (int(met.size()) > breaksOffAfter) {
                isWhole = false;
                stop();
                break;
            }
            open.push_back({key});
            hasLeft = false;
            body(plan, level);
            isWhole = !open.back().isReplaced;
            open.pop_back();
            if (!isWhole)
                break;
            // Looks for the row only if the body has left it. Otherwise the table has to go on
            // from where it is, whatever happened to the row.
            if (hasLeft && !goTo(key)) { // an inner loop has deleted it
                isWhole = false;
                break;
            }
            // Deleting already brings the table to the next row and so stands in for the step.
            // That is why only upward loops delete.
            if (deletes && !isLoopAt(key)) {
                EXPECT_TRUE(TableDelete(banks)) << lastError().toStdString();
                rows.erase(key);
            } else {
                way.step(banks);
            }
        }
        --depth;
        // The inner loop cleared the flag for its own rows, so it is set again for the loop around
        // it.
        hasLeft = true;
        // Whoever begins at a row that he has looked for may as well be going on with a loop that he has left
        // there.
        if (isWhole && fault.isEmpty() && from == 0)
            check(expected, met, before);
        // Lifted only after check(), which asks isShown() and so still needs the filter in force.
        if (filters) {
            isFiltered = false;
            TableFilter(banks, u"", u"");
        }
        tell(u"end%1"_s.arg(isWhole ? QString() : u", broken off"_s));
    }

    // Rows deleted meanwhile need not be met, but renamed ones must be, and exactly once. If 1, 2
    // and 3 were expected, 2 was deleted and the loop met 1, 3, 3, the fault is "meets 3 2 times".
    void check(const Keys &expected, const Keys &met, const std::set<int> &before) {
        QStringList wrong;
        for (const int key : expected)
            if (isShown(key) && std::ranges::count(met, key) == 0)
                wrong += u"misses %1"_s.arg(key);
        for (const int key : std::set(met.begin(), met.end()))
            if (std::ranges::count(met, key) > 1)
                wrong += u"meets %1 %2 times"_s.arg(key).arg(std::ranges::count(met, key));
            else if (!before.contains(key))
                wrong += u"meets %1, which it has added"_s.arg(key);
        fault = wrong.join(u", "_s);
        if (!fault.isEmpty())
            tell(u"FAULT: "_s + fault);
    }

    const int banks;
    std::mt19937 chance;
    const bool tells;
    // What the table should hold, by X_I.
    std::map<int, Row> rows;
    std::vector<OpenLoop> open;
    // hasLeft tells whether the table may have moved off the row of the innermost loop.
    bool isFiltered = false, hasLeft = false;
    int names = 0, depth = 0;
    QString fault;
};

} // namespace

TEST_F(HostWithBanks, LoopsOfRandomProgramsMeetEachRowOnce) {
    // A single number works as well: without a dash, front and back are the same entry, and the
    // program then tells its steps.
    const QStringList range = qEnvironmentVariable("DADEVE_WALKS", u"1-100"_s).split(u'-');
    const int first = range.front().toInt(), last = range.back().toInt();
    // shown() counts on this order, so it has to be set before any program runs.
    ASSERT_TRUE(succeeded(TableOrder(banks, u"Nazwa")));
    int wrong = 0;
    for (int seed = first; seed <= last; ++seed) {
        // The rows go by SQL, unknown to the open table, so it is read again before the next
        // program starts.
        onCommon(u"DELETE FROM BANK"_s);
        TableFilter(banks, u"", u"");
        TableRequery(banks);
        const QString fault = RandomProgram(banks, unsigned(seed), first == last).run();
        wrong += !fault.isEmpty();
        EXPECT_EQ(fault, QString()) << "DADEVE_WALKS=" << seed;
    }
    if (wrong > 0)
        std::cout << wrong << " of " << last - first + 1 << " programs" << std::endl;
}
