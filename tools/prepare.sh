# Shared by ./play, ./test and ./bench: installs what is missing, then builds.
cd "$(dirname "${BASH_SOURCE[0]}")/.." || exit 1
[ -w ~ ] || export CCACHE_DIR="${CCACHE_DIR:-$PWD/build/ccache}" # without a place for it nothing would compile

# Two builds in one folder would break each other. Taken with the first step, free again after each build.
lock() {
    [ -z "${lock:-}" ] || return 0
    exec {lock}> build/.lock
    flock -w 1 "$lock" && return
    echo "Another ./play, ./test or ./bench is building here. Waiting for it ..."
    flock "$lock"
}

unlock() {
    exec {lock}>&-
    lock=
}

prepare() {
    local theirs=.
    mkdir -p build 2> /dev/null && theirs=$(find build ! -type l ! -writable -print -quit 2> /dev/null)
    if [ -n "$theirs" ]; then
        echo "$(realpath "$theirs") belongs to $(stat -c %U "$theirs"), and $(id -un) may not write there."
        echo "Only the packages need root. To go on as $(id -un), as root: chown -R $(id -un) $(printf %q "$PWD")"
        exit 1
    fi
    lock
    install_packages
}

install_packages() {
    local stamp list command missing=()
    list=$(grep -v '^#' tools/packages.txt)
    stamp=build/.packages-$(cksum < tools/packages.txt | cut -d' ' -f1)
    [ -e "$stamp" ] && return
    if ! command -v dpkg-query > /dev/null; then
        echo "This is no Debian system, so nothing was installed. Building needs what these packages hold:"
        echo "$list" | sed 's/^/  /'
    else
        for package in $list; do
            dpkg-query -W -f '${Status}' "$package" 2> /dev/null | grep -q 'ok installed' || missing+=("$package")
        done
        if [ ${#missing[@]} -gt 0 ]; then
            command="apt-get update && apt-get install -y --no-install-recommends ${missing[*]}"
            if [ "$(id -u)" != 0 ]; then
                echo "These packages are missing. As root, install them with:"
                echo "  $command"
                exit 1
            fi
            echo "Installing ${#missing[@]} packages ..."
            if ! DEBIAN_FRONTEND=noninteractive bash -c "$command" > build/packages.log 2>&1; then
                grep -E '^(E|W|dpkg: error)\b' build/packages.log | tail -20
                echo "The packages could not be installed; all words are in build/packages.log."
                exit 1
            fi
        fi
    fi
    touch "$stamp"
}

configure() { # preset
    # What came along with a copied or moved folder would go on building the first one. Its build.ninja goes before the
    # rest, or a deletion that is stopped halfway would pass for a build.
    local built_for
    built_for=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$1/CMakeCache.txt" 2> /dev/null)
    [ -z "$built_for" ] || [ "$built_for" -ef . ] || rm -rf "build/$1/build.ninja" "build/$1"
    if [ -e "build/$1/build.ninja" ]; then
        ninja -C "build/$1" build.ninja > /dev/null 2>&1 # there may be new files
    else
        cmake --preset "$1" > "build/$1.log" 2>&1 || { tail -30 "build/$1.log"; exit 1; }
    fi
}

# How many compilers or tests may work side by side, at a gigabyte each. A container may get less than its machine has.
at_once() {
    {
        nproc
        awk '$1 != "max" {print int($1 / $2) + 1}' /sys/fs/cgroup/cpu.max
        awk '$1 != "max" {print int($1 / 2 ^ 30) + 1}' /sys/fs/cgroup/memory.max
        awk '/^MemAvailable/ {print int($2 / 2 ^ 20) + 1}' /proc/meminfo
    } 2> /dev/null | sort -n | head -1
}

# Counts the steps for whoever waits at a terminal.
count_steps() {
    local step
    while read -r step _; do
        [ -t 1 ] && [[ $step == \[*/*\] ]] && printf '\r  %s ' "$step"
    done
    [ -t 1 ] && printf '\r\033[K'
}

build() { # preset, targets
    local preset=$1 log=build/$1.log
    shift
    lock
    configure "$preset"
    cmake --build "build/$preset" -j "${CMAKE_BUILD_PARALLEL_LEVEL:-$(at_once)}" --target "$@" 2>&1 | tee "$log" | count_steps
    if [ "${PIPESTATUS[0]}" != 0 ]; then
        grep -E -A 12 '\berror: |^ninja: error|^CMake Error|undefined (reference|symbol)|^FAILED: ' "$log" |
            grep -vE '^FAILED: | -o |^\[|^--$' | head -80
        echo "The build failed; all of its words are in $log."
        exit 1
    fi
    unlock
}
