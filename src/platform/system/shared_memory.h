#pragma once

#include <QString>

#include <optional>

// A block of memory that the programs of one user share by its name. It lives until the program that created
// it ends, whoever else still uses it. New blocks are zero.
class SharedMemory {
public:
    // None when there is no such block or it is smaller.
    static std::optional<SharedMemory> open(const QString &name, qsizetype leastSize);
    // A smaller one is enlarged. None when the system refuses.
    static std::optional<SharedMemory> openOrCreate(const QString &name, qsizetype size);

    SharedMemory(SharedMemory &&other) noexcept;
    SharedMemory &operator=(SharedMemory &&other) noexcept;
    ~SharedMemory();

    quint8 *data() const { return start; }
    qsizetype size() const { return length; }

    // Keeps the other programs that take it out of what must not be seen half done.
    class Lock {
    public:
        explicit Lock(const SharedMemory &block);
        ~Lock();
        Lock(const Lock &) = delete;

    private:
        const int file;
    };

    // Of this program, before it ends. Whoever still uses the block keeps it.
    static void remove(const QString &name);
    // Those that a program left which could not remove them.
    static void removeAll(const QString &prefix);

private:
    static std::optional<SharedMemory> map(int file, qsizetype size);
    SharedMemory(int file, quint8 *start, qsizetype length) : file(file), start(start), length(length) {}
    void release();

    int file = -1;
    quint8 *start = nullptr;
    qsizetype length = 0;
};
