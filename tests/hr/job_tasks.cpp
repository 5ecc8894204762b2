/*
 * Checks two rules on job tasks: the share of time a task keeps when the entry lies outside 0 to
 * 100, and whether a task is found among the description rows of the current position.
 */
#include "hr/administration_module.h"
#include "personnel/staff.h"

using namespace Qt::StringLiterals;

using JobTasksOfPositions = Staff;

TEST_F(JobTasksOfPositions, TakeBetweenNoneAndAllOfTheTime) {
    // Pairs of entered and kept share: -5 is raised to 0, 101 cut to 100.
    for (const auto &[entered, kept] : {std::pair{-5, 0}, {0, 0}, {60, 60}, {100, 100}, {101, 100}}) {
        add(*BDM->ZadaniaT, {{u"Nazwa", u"Spawanie"}, {u"Proc_czasu", entered}});
        EXPECT_EQ(BDM->ZadaniaT[u"Proc_czasu"].AsInteger(), kept);
    }
}

TEST_F(JobTasksOfPositions, AreKnownToStandInADescription) {
    const int task = add(*BDM->ZadaniaT, {{u"Nazwa", u"Spawanie"}});
    add(*BDM->StanowiskaT, {{u"Nazwa", u"Spawacz"}});
    const int row = add(*BDM->OpisStanowiskaT, {{u"X_IZadania", task}});
    EXPECT_TRUE(BDM->JestZadanie(task, -1));
    EXPECT_FALSE(BDM->JestZadanie(task, row)); // its own row doesn't count
    EXPECT_FALSE(BDM->JestZadanie(task + 1, -1));
    add(*BDM->StanowiskaT, {{u"Nazwa", u"Tokarz"}});
    // The position just added has no description rows.
    EXPECT_FALSE(BDM->JestZadanie(task, -1));
}
