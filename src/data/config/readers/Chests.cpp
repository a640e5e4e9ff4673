// What chests hold, and with which odds.
#include "data/config/ConfigReader.h"
#include "data/config/ItemConfig.h"
#include "engine/core/Text.h"
#include "foundation/logging/Log.h"

namespace Corvane::Ironvale::Common::Prototype {

namespace {

// The chest that a row completes. None, and a line in the log, for an unknown item.
template <class Chest>
Ptr<Chest> ChestOf(const ItemConfig& config, std::int32_t id, std::string_view reader) {
    // Chests exist as items before their own tables are read: LoadItems has created the object and
    // put it in ItemDict, and the loaders below only fill in the remaining fields. ItemDict must
    // therefore be complete before any of them runs.
    const Ptr<ItemPrototype>* item = config.ItemDict.Find(id);
    if (!item) {
        logger->ErrorFormat("{0} invalid item:[{1}]", reader, id);
        return nullptr;
    }
    // The class of the object was picked by CreateItem from the family and sub family. A row for
    // an item of another class stops the load with an exception, while an unknown id above costs
    // only that one row.
    const Ptr<Chest> chest = item->As<Chest>();
    if (!chest) throw std::invalid_argument("the item is another kind of chest, or none");
    return chest;
}

// Turns "50-30-20" into 50, 30 and 20. As the dash is the default separator, a list read that way
// can't hold negative numbers.
std::vector<std::int32_t> Whole(std::string_view text, char separator = '-') {
    std::vector<std::int32_t> numbers;
    for (const std::string_view piece : Split(text, separator))
        numbers.push_back(ParseInt(piece));
    return numbers;
}

// Gives the entry by value, because auto drops the reference. For a list of string views the
// result still points into the text that was split, so that text has to stay alive. A short list
// is reported by position: index 2 in a list of two says that there are less than 3 numbers.
template <class List>
auto At(const List& list, std::size_t index) {
    if (index < list.size()) return list[index];
    throw std::invalid_argument("there are less than " + std::to_string(index + 1) + " numbers");
}

// The first "entries" counts with their weights. Throws if one of the lists is shorter.
OutputCountList Weighted(const std::vector<std::int32_t>& counts, const std::vector<std::int32_t>& weights,
                         std::size_t entries) {
    // The weights are stored as running sums, not one by one. Counts 1-2-3 with weights 50-30-20
    // become {1, 50}, {2, 80}, {3, 100}, and TotalWeight ends at 100.
    OutputCountList list;
    for (std::size_t i = 0; i < entries; ++i) {
        // The total grows before the entry is stored, so each entry's sum includes its own weight
        // and the last one equals TotalWeight.
        list.TotalWeight += At(weights, i);
        list.Counts.push_back({At(counts, i), list.TotalWeight});
    }
    return list;
}

} // namespace

// Reads one row of a random chest, whose columns hold lists such as "50-30-20".
class RandomChestReader : private TableFrame {
public:
    // Keeps references to the row and the chest, so the reader must not outlive the callback that
    // has both. LoadRandomChestInfo uses it as a temporary for one call of Read.
    RandomChestReader(Row& row, RandomChestPrototype& chest) : row(row), chest(chest) {}

    // The order of the calls is the order in the chest's lists, since Add appends. SpecialOutputs1
    // gets tanks by quality, crews by quality, skill and decoration; SpecialOutputs2 gets credit,
    // token doubler and pass experience. Materials go to Outputs alone.
    void Read() {
        chest.Show = GetEnum<RandomChestPrototype::ShowType>(row, "show_type");
        chest.I18NChestDetail = GetText(row, "i18n_chest_detail");
        chest.WeightRepartition = GetFlag(row, "weight_repartition");
        chest.HasLucky = GetFlag(row, "has_lucky");
        chest.AddLucky = GetInt(row, "add_lucky");
        chest.OutputCount = GetInt(row, "output_count");
        chest.SpecialCount = GetInt(row, "special_count");
        // These ids are separated by commas, unlike the dash lists elsewhere in the row. A blank
        // cell is not parsed at all, and ExcludeTanks then stays as it was.
        if (const std::string exclude = GetString(row, "exclude"); !Engine::Trimmed(exclude).empty())
            chest.ExcludeTanks = Whole(exclude, ',');
        ReadMaterials();
        ReadQualities(ChestOutputType::WhiteTank, "tank_quality_");
        ReadQualities(ChestOutputType::WhiteCrew, "crew_quality_");
        ReadQualityItem(ChestOutputType::Skill, "skill_");
        ReadQualityItem(ChestOutputType::Decoration, "decoration_");
        ReadAmounts(ChestOutputType::Credit, "credit_");
        ReadAmounts(ChestOutputType::TokenDoubler, "token_doubler_");
        ReadAmounts(ChestOutputType::BattlePassExp, "pass_exp_");
    }

private:
    std::vector<std::int32_t> Numbers(const std::string& column) { return Whole(GetText(row, column)); }

    // The weights decide how many entries there are. Three weights with two counts throw in At,
    // while surplus counts are ignored.
    OutputCountList Counts(const std::string& counts, const std::string& weights) {
        const std::vector<std::int32_t> amounts = Numbers(counts);
        const std::vector<std::int32_t> odds = Numbers(weights);
        return Weighted(amounts, odds, odds.size());
    }

    // The place in the list is the quality, counted from 1: "70-30" gives 1 -> 70 and 2 -> 30. The
    // size is taken before the insertion, hence the + 1. These weights stay single values, not
    // running sums as in Weighted.
    OrderedMap<std::int32_t, std::int32_t> ByQuality(const std::string& column) {
        OrderedMap<std::int32_t, std::int32_t> weights;
        for (const std::int32_t weight : Numbers(column))
            weights.Set(static_cast<std::int32_t>(weights.size()) + 1, weight);
        return weights;
    }

    void ReadMaterials() {
        // This output is put into Outputs directly instead of through Add, so neither list of
        // special outputs contains it.
        const Ptr<GoldMaterialOutput> output = MakePtr<GoldMaterialOutput>();
        output->Type = ChestOutputType::GoldMaterial;
        output->TankMaterialTimes = GetInt(row, "tank_material_times");
        output->TankMaterialTypeCount = GetInt(row, "tank_material_type_count");
        output->CrewMaterialTimes = GetInt(row, "crew_material_times");
        output->CrewMaterialTypeCount = GetInt(row, "crew_material_type_count");
        output->GoldCounts = Counts("gold_counts", "gold_weights");
        output->TankMaterialCounts = Counts("tank_material_counts", "tank_material_weights");
        output->CrewMaterialQualityWeights = ByQuality("crew_material_quality_weights");
        std::int32_t quality = 0;
        // The order of the columns sets the quality, from 1 for white to 5 for orange. Moving a
        // name in this list would file its counts under another quality.
        for (const char* column : {"white_crew_material", "green_crew_material", "blue_crew_material",
                                   "purple_crew_material", "orange_crew_material"}) {
            // The text needs a variable of its own, because the halves are views into it.
            const std::string text = GetText(row, column); // "1-2,70-30": counts, weights
            const std::vector<std::string_view> halves = Split(text, ',');
            const std::vector<std::int32_t> counts = Whole(halves[0]);
            // "1-2,70-30" becomes {1, 70}, {2, 100} with a total of 100. Here the counts set the
            // number of entries, not the weights as in Counts. A cell without a comma has no
            // second half and throws.
            output->CrewMaterialCounts.Set(++quality, Weighted(counts, Whole(At(halves, 1)), counts.size()));
        }
        chest.Outputs.Set(output->Type, output);
    }

    // One output for each quality.
    void ReadQualities(ChestOutputType white, const std::string& prefix) {
        const std::vector<std::int32_t> weights = Numbers(prefix + "weights");
        const std::vector<std::int32_t> lucky = Numbers(prefix + "lucky");
        // Both texts are kept in variables for the whole loop, since the factors are views into
        // them and would dangle if a temporary were split.
        const std::string params1 = GetText(row, prefix + "lucky_params_1");
        const std::string params2 = GetText(row, prefix + "lucky_params_2");
        const std::vector<std::string_view> factors1 = Split(params1, '/');
        const std::vector<std::string_view> factors2 = Split(params2, '/');
        for (std::size_t i = 0; i < weights.size(); ++i) {
            const Ptr<ChestOutput> output = MakePtr<ChestOutput>();
            // Counts up from the white type, so the qualities of tanks and of crews must each be
            // consecutive values in ChestOutputType, in the order of the columns. With three
            // weights the types are white, white + 1 and white + 2.
            output->Type =
                static_cast<ChestOutputType>(static_cast<std::int32_t>(white) + static_cast<std::int32_t>(i));
            output->Weight = weights[i];
            output->LuckyDecrease = At(lucky, i);
            output->LuckyParams1 = static_cast<float>(ParseReal(At(factors1, i)));
            output->LuckyParams2 = static_cast<float>(ParseReal(At(factors2, i)));
            Add(output, chest.SpecialOutputs1);
        }
    }

    // Gives one output for all qualities together: its own weight is a single number, and the
    // split by quality sits in QualityWeights. ReadQualities makes a separate output for each
    // quality instead.
    void ReadQualityItem(ChestOutputType type, const std::string& prefix) {
        const Ptr<QualityItemOutput> output = MakePtr<QualityItemOutput>();
        output->Type = type;
        output->Weight = GetInt(row, prefix + "weight");
        output->LuckyDecrease = GetInt(row, prefix + "lucky");
        output->LuckyParams1 = Getfloat(row, prefix + "lucky_params_1");
        output->LuckyParams2 = Getfloat(row, prefix + "lucky_params_2");
        output->QualityWeights = ByQuality(prefix + "quality_weights");
        Add(output, chest.SpecialOutputs1);
    }

    void ReadAmounts(ChestOutputType type, const std::string& prefix) {
        const Ptr<ItemChestOutput> output = MakePtr<ItemChestOutput>();
        output->Type = type;
        // Two columns differ by one letter: "credit_weight" is the weight of this output as a
        // whole, "credit_weights" holds the odds of the amounts in "credit_counts".
        output->Weight = GetInt(row, prefix + "weight");
        output->CountList = Counts(prefix + "counts", prefix + "weights");
        Add(output, chest.SpecialOutputs2);
    }

    // The list and Outputs share one object, so a change made through either is seen in both. The
    // list keeps the order of reading, Outputs finds the object by type.
    void Add(const Ptr<ChestOutput>& output, RecordList<ChestOutput>& list) {
        list.push_back(output);
        chest.Outputs.Set(output->Type, output);
    }

    Row& row;
    RandomChestPrototype& chest;
};

RecordList<FixedChestPrototype> ConfigReader::LoadFixedChestInfo(ItemConfig& configManager) {
    return DbReadList("SelectFixedChest", [&](Row& row) {
        const auto chest =
            ChestOf<FixedChestPrototype>(configManager, GetInt(row, "id"), "LoadFixedChestInfo");
        // Returns the empty chest variable rather than nullptr, because the lambda has no declared
        // return type and its return statements must agree on one.
        if (!chest) return chest;
        chest->Type = GetEnum<FixedChestPrototype::FixedChestType>(row, "type");
        chest->I18NChestDetail = GetText(row, "i18n_chest_detail");
        chest->ItemStr = GetText(row, "items");
        return chest;
    });
}

RecordList<RandomChestPrototype> ConfigReader::LoadRandomChestInfo(ItemConfig& configManager) {
    return DbReadList("SelectRandomChest", [&](Row& row) {
        const auto chest =
            ChestOf<RandomChestPrototype>(configManager, GetInt(row, "id"), "LoadRandomChestInfo");
        // Reads into the object that ItemDict holds, so the item found there is complete as soon
        // as this returns. An unknown item skips the reader and yields the empty pointer.
        if (chest) RandomChestReader(row, *chest).Read();
        return chest;
    });
}

RecordList<VantaroChestPrototype> ConfigReader::LoadVantaroChestPrototypes(ItemConfig& configManager) {
    return DbReadList("SelectVantaroChest", [&](Row& row) {
        const auto chest =
            ChestOf<VantaroChestPrototype>(configManager, GetInt(row, "id"), "LoadVantaroChestPrototypes");
        if (!chest) return chest;
        chest->Show = GetEnum<RandomChestPrototype::ShowType>(row, "show_type");
        chest->I18NChestDetail = GetText(row, "i18n_chest_detail");
        return chest;
    });
}

// Several rows make up one bank: rows with the same id each add an item to it, in the order in
// which the query gives them.
RecordsById<VantaroChestBankPrototype> ConfigReader::LoadVantaroChestBanks() {
    RecordsById<VantaroChestBankPrototype> banks;
    DbWhileRead("SelectVantaroChestBanks", [&](Row& row) {
        const std::int32_t id = GetInt(row, "id");
        // Has to be a reference. The lookup creates an empty slot for a new id, and the assignment
        // below must fill that slot, not a copy of it.
        Ptr<VantaroChestBankPrototype>& bank = banks[id];
        if (!bank) bank = MakePtr<VantaroChestBankPrototype>();
        bank->Id = id;
        // The reference is used only within this row, as the next row of the bank may make Items
        // move its entries.
        VantaroChestBankItem& item = bank->Items.emplace_back();
        item.ItemId = GetInt(row, "item_id");
        item.ItemValue = GetInt(row, "item_value");
        item.Weight = GetInt(row, "weight");
        item.DisableCount = GetInt(row, "disable_count");
        item.HitCount = GetInt(row, "hit_count");
        item.Items1 = GetItems(row, "items_1");
        item.Items2 = GetItems(row, "items_2");
        item.Items3 = GetItems(row, "items_3");
    });
    return banks;
}

// The key is the number of openings and the value is the chest: a row with open_times 3 and
// chest_id 7 is stored as 3 -> 7.
OrderedMap<std::int32_t, std::int32_t> ConfigReader::LoadTokenChestOpen() {
    OrderedMap<std::int32_t, std::int32_t> chests;
    DbWhileRead("SelectTokenChestOpenPrototypes", [&](Row& row) {
        const std::int32_t chest = GetInt(row, "chest_id");
        // Add refuses a key that is present, so two chests for the same number of openings stop
        // the load instead of one of them silently winning.
        if (!chests.Add(GetInt(row, "open_times"), chest))
            throw std::invalid_argument("the number is there already");
    });
    return chests;
}

} // namespace Corvane::Ironvale::Common::Prototype
