#pragma once

#include <dadeve10.h>

#include <initializer_list>
#include <string>
#include <variant>
#include <vector>

// The little that a C++ host needs around the library's functions.

std::string utf8(std::u16string_view text);
std::u16string utf16(const std::string &text);

std::string lastError();
void require(bool succeeded); // else throws the library's reason

using Bytes = std::vector<uint8_t>; // as many as the field has

// A table or query, reached by its handle.
class Register {
public:
    struct Value {
        const char16_t *field;
        std::variant<int, std::u16string, Bytes> value;
    };
    using Values = std::initializer_list<Value>;

    // By its outward name, under the user's rights and an SQL condition.
    explicit Register(const char16_t *name, const char16_t *condition = nullptr);
    explicit Register(int32_t opened);

    int add(Values values) const; // gives the new row's number
    void change(Values values) const;
    void goTo(const char16_t *field, const char16_t *text) const;
    void print(std::initializer_list<const char16_t *> fields) const;

    const int32_t handle;

private:
    void store(Values values) const;
};
