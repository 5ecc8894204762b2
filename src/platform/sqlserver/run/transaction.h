#pragma once

namespace sqlserver {

class Store;

// The server's count of BEGINs over the store's one transaction: only the last COMMIT commits, and any
// ROLLBACK takes back everything.
class Transaction {
public:
    explicit Transaction(Store &store) : store(store) {}

    int count() const;                        // @@TRANCOUNT
    int number() const { return begunSoFar; } // tells one from the next
    void begin();
    void commit();
    void rollback();

    // For a batch that was broken off: nobody would end what it had begun, and all other writers would wait.
    void forgetBeginsAbove(int earlierCount);

    // Until the release, no COMMIT or ROLLBACK ends what has been begun so far.
    void hold() { held = count(); }
    void release() { held = 0; }

private:
    Store &store;
    int begun = 0, held = 0, begunSoFar = 0;
};

} // namespace sqlserver
