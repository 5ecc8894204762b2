/*
 * Follows a kept set of definitions while its table is written by this program, by another one,
 * and inside a transaction. get() must return fresh moments after each such write, except within a
 * OneLook, and must not read again for writes to other tables.
 */
#include "tables/user_defined/kept_definitions.h"

#include "tables/description/create_sql.h"
#include "tables/one_look.h"
#include "tables/scratch_company.h"

using namespace Qt::StringLiterals;

using Definitions = ScratchCompany;

TEST_F(Definitions, AreReadAgainOnceSomebodyHasWrittenThem) {
    run(tables::createWithRows(*tables::findTable(u"USERTRIGGERS"_s)), true);
    tellsOfOthers = true;
    KeptDefinitions<DefinedMoments> triggers(true, u"USERTRIGGERS"_s, [] {
        return readDefinedMoments(true, {u"USERTRIGGERS"_s, u"TABLENAME"_s, u"ACTIVE"_s, u"TRIGGER"_s});
    });
    const auto add = [](int moment) {
        return u"INSERT INTO USERTRIGGERS (TABLENAME, ACTIVE, [TRIGGER]) VALUES ('OŚRODKI', 1, %1)"_s.arg(
            moment);
    };
    EXPECT_EQ(triggers.get(), DefinedMoments());
    run(add(4), true);
    EXPECT_EQ(triggers.get(), (DefinedMoments{{u"OŚRODKI"_s, {4}}}));

    statements.clear();
    run(u"INSERT INTO COMBOINIT (TABLENAME) VALUES ('X')"_s, true);
    triggers.get();
    // One statement in all since the list was cleared: a write to COMBOINIT does not make get()
    // read the triggers again.
    EXPECT_EQ(statements.size(), 1);

    server.open(u"T_bin"_s)->execute(add(5)); // another program
    EXPECT_EQ(triggers.get()[u"OŚRODKI"_s], (QList{4, 5}));

    {
        const OneLook open; // asks the server no second time
        triggers.get();
        server.open(u"T_bin"_s)->execute(u"DELETE FROM USERTRIGGERS WHERE [TRIGGER]=5"_s);
        // Moment 5 is already deleted, yet two are still returned while open lives.
        EXPECT_EQ(triggers.get()[u"OŚRODKI"_s].size(), 2);
    }
    server.open(u"T_bin"_s)->execute(add(5));
    EXPECT_EQ(triggers.get()[u"OŚRODKI"_s], (QList{4, 5}));

    common.BeginTrans();
    run(add(6), true);
    // The program's own uncommitted row counts at once, and the rollback must take it out of the
    // kept set again.
    EXPECT_EQ(triggers.get()[u"OŚRODKI"_s].size(), 3);
    common.RollbackTrans();
    EXPECT_EQ(triggers.get()[u"OŚRODKI"_s].size(), 2);
}
