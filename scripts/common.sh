# Shared by ./run, ./test and ./bench.
set -euo pipefail
root=$(dirname "$(dirname "$(readlink -f "${BASH_SOURCE[0]}")")")

# install_packages LIST...: installs what is missing, and never removes anything. In a terminal, apt-get asks first.
install_packages() {
  local installed package name missing="" as_root=() answer=()
  if ! command -v dpkg-query >/dev/null; then
    echo "Not a Debian system: make sure that the equivalents of these lists are installed: $*" >&2
    return
  fi
  installed=" $(dpkg-query -W -f='${db:Status-Status}:${Package} ')"
  while read -r package; do
    for name in ${package//|/ }; do [[ $installed != *" installed:$name "* ]] || continue 2; done
    missing+="${missing:+, }$package"
  done < <(grep -hEv '^(#|$)' "$@")
  [[ $missing ]] || return 0

  echo "Installing: $missing" >&2
  ((EUID == 0)) || as_root=(sudo -k)  # keeps no right that the game could use
  [[ -t 0 && -t 2 ]] || answer=(-y)
  if ! "${as_root[@]}" sh -c 'apt-get update -qq
      DEBIAN_FRONTEND=noninteractive apt-get satisfy -q --no-remove --no-install-recommends \
        -o DPkg::Lock::Timeout=120 -o Dpkg::Options::=--force-confold "$@"' sh "${answer[@]}" "$missing" >&2; then
    echo "These packages were not installed. To do it yourself, run as root: apt-get satisfy --no-remove '$missing'" >&2
    exit 1
  fi
}

# build FLAVOUR TARGET: FLAVOUR is "release", "checked" or "threads". JOBS limits the compilers that run at once.
build() (
  flavour=$1 target=$2 folder="$root/build/$1"
  mkdir -p "$root/build"
  exec 9>"$folder.lock"
  # Some network drives have no locks; there, two builds at once are the user's own care.
  flock -n 9 || [[ $? != 1 ]] || { echo "Waiting for another build." >&2; flock 9; }

  # A build holds for its place and its compiler.
  maker="$root, $(LC_ALL=C c++ --version)"
  [[ $(cat "$folder/maker" 2>/dev/null) == "$maker" ]] || rm -rf "$folder"
  if ! grep -qs "^build $target:" "$folder/build.ninja"; then
    echo "Building $target ($flavour) for the first time. That takes some minutes." >&2
    CXX=c++ cmake -S "$root" -B "$folder" -G Ninja -DFLAVOUR="$flavour" --log-level=WARNING >&2
    echo "$maker" >"$folder/maker"
  fi
  ninja -C "$folder" -j "${JOBS:-$(nproc)}" $([[ -t 2 ]] || echo --quiet) "$target" >&2
)
