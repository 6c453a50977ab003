# Shared by ./play, ./test and ./bench: installs what is missing, then builds.
cd "$(dirname "${BASH_SOURCE[0]}")/.." || exit 1

prepare() {
    local stamp list missing=()
    list=$(grep -v '^#' tools/packages.txt)
    stamp=build/.packages-$(cksum < tools/packages.txt | cut -d' ' -f1)
    [ -e "$stamp" ] && return
    mkdir -p build || exit 1
    if ! command -v dpkg-query > /dev/null; then
        echo "This is no Debian system, so nothing was installed. Building needs what these packages hold:"
        echo "$list" | sed 's/^/  /'
    else
        for package in $list; do
            dpkg-query -W -f '${Status}' "$package" 2> /dev/null | grep -q 'ok installed' || missing+=("$package")
        done
        if [ ${#missing[@]} -gt 0 ]; then
            if [ "$(id -u)" != 0 ]; then
                echo "These packages are missing. As root, install them with:"
                echo "  apt-get install ${missing[*]}"
                exit 1
            fi
            echo "Installing ${#missing[@]} packages ..."
            if ! { apt-get update -qq && DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}"; } > build/packages.log 2>&1; then
                tail -20 build/packages.log
                echo "The packages could not be installed."
                exit 1
            fi
        fi
    fi
    touch "$stamp"
}

configure() { # preset
    [ -e "build/$1/build.ninja" ] && return
    cmake --preset "$1" > "build/$1.log" 2>&1 || { tail -30 "build/$1.log"; exit 1; }
}

build() { # preset, targets
    local preset=$1 log=build/$1.log
    shift
    configure "$preset"
    if ! cmake --build "build/$preset" --target "$@" > "$log" 2>&1; then
        grep -E -A 12 'error|FAILED' "$log" | head -80
        echo "The build failed; all of its words are in $log."
        exit 1
    fi
}
