#include "platform/sqlserver/syntax/ast.h"

namespace sqlserver::syntax {

// "a + b + c ..." leans to the left and is as deep as it is long, so it is taken apart in a loop.
Expression::~Expression() {
    Binary *chain = std::get_if<Binary>(&node);
    while (chain && chain->left && chain->left->as<Binary>()) {
        const ExpressionPtr link = std::move(chain->left);
        chain->left = std::move(const_cast<Binary *>(link->as<Binary>())->left);
    }
}

} // namespace sqlserver::syntax
