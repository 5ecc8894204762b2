#!/usr/bin/env bash
# Installs what is missing, builds the libraries and runs the example host. An argument names a new folder in which
# its databases stay.
set -euo pipefail
project=$(dirname "$0")/..

(
  cd "$project"
  scripts/install-packages.sh
  cmake --preset release
  cmake --build --preset release --target host DADEve
)
exec "$project/build/release/bin/host" "$@"
