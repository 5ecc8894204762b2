#pragma once

inline int companyConnections = 0; // made so far

// What rules remember of the connected company by the keys of its rows. The next company has the same keys, so
// it all begins anew with every connection.
template <typename Content>
class KeptForCompany {
public:
    Content &operator*() {
        if (connection != companyConnections) {
            connection = companyConnections;
            content = Content();
        }
        return content;
    }
    Content *operator->() { return &**this; }

private:
    Content content{};
    int connection = 0;
};
