/*
 * Turns relative names into paths in the contents folder, and writes, finds and deletes files
 * there. Each name goes through files::inside() first, which yields no path for one that leads out
 * of the folder. The packaged assets are only searched, never changed.
 */
#include "client/filesystem/LocalFileController.h"

#include "stage/Stage.h"
#include "stage/data/files.h"

#include <stdexcept>

namespace files = stage::files;

std::string LocalFileController::contentsDirectoryPath() {
    return stage::Stage::instance().settings().cacheFolder + "/contents";
}

std::string LocalFileController::dbDirectoryPath() {
    return stage::Stage::instance().settings().storageFolder;
}

std::string LocalFileController::getContentURL(std::string_view path) {
    // The order decides: a downloaded "unit/a.atf" hides the packaged one, which is found again
    // once the download is deleted.
    for (const std::string& folder :
         {contentsDirectoryPath(), stage::Stage::instance().settings().packagedFolder + "/assets"}) {
        const auto file = files::inside(folder, path);
        if (file && files::exists(*file)) return *file;
    }
    return "";
}

void LocalFileController::saveContent(const stage::Bytes& bytes, std::string_view path) {
    const auto file = files::inside(contentsDirectoryPath(), path);
    if (!file) throw std::invalid_argument("this names no file in the contents folder: " + std::string(path));
    // Unflushed, since a lost download can be fetched again.
    files::write(*file, bytes, files::Flush::No);
}

void LocalFileController::deleteContent(std::string_view path) {
    if (const auto file = files::inside(contentsDirectoryPath(), path)) files::remove(*file);
}

void LocalFileController::deleteAllContents() {
    files::removeAll(contentsDirectoryPath());
}

void LocalFileController::deleteUnfinishedFiles() {
    // Contents lie in nested folders, so those below are searched too; for the database its own
    // folder is enough.
    files::removeUnfinished(contentsDirectoryPath(), files::Below::Yes);
    files::removeUnfinished(dbDirectoryPath(), files::Below::No);
}
