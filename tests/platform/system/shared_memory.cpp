/*
 * Checks that a block of shared memory is opened by its owner and refused once it belongs to
 * another user.
 */
#include "platform/system/shared_memory.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/mman.h>
#include <unistd.h>

using namespace Qt::StringLiterals;

TEST(SharedMemory, IsNotTakenFromAnotherUser) {
    // The process number keeps parallel runs apart.
    const QString name = u"Block%1"_s.arg(::getpid());
    const auto own = SharedMemory::openOrCreate(name, 16);
    ASSERT_TRUE(own);
    EXPECT_TRUE(SharedMemory::open(name, 16));
    EXPECT_FALSE(SharedMemory::open(name, 17));

    // Reaches the same block through the system to change its owner; the group stays.
    const int file = ::shm_open(("/" + name.toUtf8()).constData(), O_RDWR, 0);
    constexpr uid_t somebody = 12345;
    const bool isGiven = ::fchown(file, somebody, gid_t(-1)) == 0;
    ::close(file);
    if (!isGiven)
        GTEST_SKIP() << "only root can give a block away";
    EXPECT_FALSE(SharedMemory::open(name, 16));
    EXPECT_FALSE(SharedMemory::openOrCreate(name, 16));
}
