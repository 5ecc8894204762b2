#!/usr/bin/env bash
# Installs what is missing, builds the library and runs the example host.
set -euo pipefail
cd "$(dirname "$0")/.."

scripts/install-packages.sh
cmake --preset release -DBUILD_TESTING=OFF
cmake --build --preset release
exec build/release/bin/host "$@"
