#include "client/database/LocalDB.h"

#include "client/database/model/device.h"
#include "client/database/model/friends.h"
#include "client/database/model/information.h"
#include "client/database/model/player.h"
#include "client/database/model/quests.h"
#include "client/database/model/scenarios.h"
#include "client/database/model/shop.h"
#include "client/database/model/units.h"
#include "client/framework/modelstore/ARDatabase.h"
#include "client/framework/modelstore/ARError.h"
#include "stage/data/files.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <openssl/rand.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <filesystem>

namespace files = stage::files;

namespace {

constexpr const char* DATABASE = "vantor";
constexpr const char* SECRET = "vantor.key";

LocalDB::Settings current;

template <class... Models> std::vector<const ModelBase*> all() {
    return {&Models::instance()...};
}

// Of two first starts at once, the second has to find the key of the first. It waits for some seconds and then goes on
// without: somebody else may hold the folder for long, and not every one can be locked.
class FolderLock final {
public:
    explicit FolderLock(const std::string& folder) : _folder(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
        for (int tries = 0; tries < 30 && flock(_folder, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK; ++tries)
            usleep(100'000);
    }
    ~FolderLock() { close(_folder); }
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

private:
    int _folder;
};

// A whole key of the cipher in its written form: nothing needs to be derived from it, which would cost every start
// time.
std::string makeSecret() {
    std::uint8_t key[32];
    if (RAND_bytes(key, sizeof key) != 1) throw ARError("There are no random numbers for the store's key.");
    return fmt::format("x'{:02x}'", fmt::join(key, ""));
}

std::string deviceSecret(const std::string& folder) {
    const std::string path = folder + "/" + SECRET;
    const stage::Bytes kept = files::exists(path) ? files::read(path) : stage::Bytes();
    if (!kept.empty()) return {kept.begin(), kept.end()};
    // Another key would not fit the store, and would hide that the right one is gone.
    if (files::exists(fmt::format("{}/{}{}", folder, DATABASE, ARSQLite::DBFILE_EXT)))
        throw ARError("The key of the store is missing: " + path);
    const std::string secret = makeSecret();
    files::write(path, {reinterpret_cast<const std::uint8_t*>(secret.data()), secret.size()});
    return secret;
}

// The rows of such a table are lost, and the engine cannot even delete them. Whatever it says counts: a failing disk
// often just refuses to read. Not for the middle of a transaction, which such an error may undo.
bool isDamaged(const ModelBase* model) {
    try {
        ARStatement rows = model->select();
        while (rows.step()) {
        }
        return false;
    } catch (const ARError&) {
        return true;
    }
}

// An empty table takes the place of the damaged one, which is never touched again. It may not be the first of its name.
void renew(const ModelBase& model) {
    const auto tables = ARModel::query("SELECT count(*) AS number FROM sqlite_master").rows;
    ARSQLite& store = *ARDatabase::connection();
    store.run(fmt::format("ALTER TABLE {0} RENAME TO damaged_{1}_{0}", model.info().tableName,
                          tables.at(0)["number"].toInt32()));
    store.run(model.getCreateTableSQL());
}

} // namespace

const std::vector<const ModelBase*>& LocalDB::models() {
    static const std::vector<const ModelBase*> models =
        all<MEventQuestBGModel, MEventQuestCampaignModel, MEventQuestListModel, MEventQuestModel, MQuestBGModel,
            MQuestCampaignModel, MQuestListModel, MQuestModel, MUnionBattleBGModel, MTipsModel,
            MActiveSkillClientDataModel, MActiveSkillModel, MContractCostModel, MEvolutionCostModel,
            MEvolutionItemModel, MLeaderSkillModel, MPassiveSkillModel, MUnitAttributeModel, MUnitClientDataModel,
            MUnitModel, MUnitTypeModel, MCampaignModel, MChargeModel, MFileClientDataModel, MGachaModel, MHelpModel,
            MInvitationModel, MMissionNoteModel, MNewsModel, MRankModel, MScenarioModel, MUnionTutorialScenarioModel,
            MSupportCategoryModel, MTutorialScenarioModel, MMedalShopItemModel, TUserFriendApplyModel,
            TUserFriendListModel, TUserFriendRequestModel, TUserAccompanyCacheModel, TUserEventQuestClearStatusModel,
            TUserQuestClearStatusModel, TUserDeckModel, TUserEvolutionItemModel, TUserUnitModel, TUserBasicModel,
            TUserMissionNoteModel, TUserPresentBoxModel, TUserStatusModel, TUserGameSettingModel,
            TUserMissionNoteClientDataModel, TUserQuestResumeDataModel, TUserTutorialModel>();
    return models;
}

const ModelBase* LocalDB::model(std::string_view tableName) {
    const auto found = std::ranges::find(
        models(), tableName, [](const ModelBase* model) -> std::string_view { return model->info().tableName; });
    return found == models().end() ? nullptr : *found;
}

void LocalDB::connect(Settings settings) {
    current = std::move(settings);
    std::filesystem::create_directories(current.folder);
    const FolderLock lock(current.folder);
    std::string password = current.password;
    if (!ARSQLite::isPassword(password)) password = deviceSecret(current.folder);
    std::vector<std::string> tables;
    for (const ModelBase* model : models()) tables.push_back(model->getCreateTableSQL());
    ARDatabase::connect({current.folder, DATABASE, password, tables});
    transaction([] {
        for (const ModelBase* model : models()) model->executeAlterTableSQL();
    });
    // Without these there is no title, where the player can have the others restored.
    for (const ModelBase* model : {&TUserStatusModel::instance(), &TUserGameSettingModel::instance()})
        if (isDamaged(model)) transaction([&] { renew(*model); });
}

void LocalDB::disconnect() {
    ARDatabase::disconnect();
}

const LocalDB::Settings& LocalDB::settings() {
    return current;
}

ARTransaction LocalDB::begin() {
    return ARTransaction(ARDatabase::connection());
}

void LocalDB::readyDataRestoration() {
    // Nobody else knows the account and how far its tutorial has come.
    std::vector<const ModelBase*> damaged = models();
    std::erase_if(damaged, [](const ModelBase* model) {
        return model == &TUserBasicModel::instance() || model == &TUserTutorialModel::instance() || !isDamaged(model);
    });
    transaction([&] {
        for (const ModelBase* model : damaged) renew(*model);
        // The scenes of the unions' tutorial are never sent, and nothing would fill them again before they are needed.
        for (const ModelBase* model : models())
            if (model->info().tableName.starts_with("mst_") && model != &MUnionTutorialScenarioModel::instance())
                model->delAll();
        TUserBasicModel::update({}, {{"current_mst_timestamp", 0}, {"current_contents_timestamp", 0}});
        TUserQuestResumeDataModel::clear();
    });
}
