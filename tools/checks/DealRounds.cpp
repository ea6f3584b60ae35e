#include "tools/checks/DealRounds.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <string_view>

namespace {

using Deals = std::vector<const Deal*>;

// Leaves out, until nothing changes, what takes things that no other deal gives back.
void KeepThoseThatFeedEachOther(Deals& deals) {
    for (size_t before = 0; before != deals.size();) {
        before = deals.size();
        std::set<std::string_view> given;
        for (const Deal* deal : deals) {
            for (const auto& [thing, amount] : deal->change)
                if (amount > 0) given.insert(thing);
        }
        std::erase_if(deals, [&](const Deal* deal) {
            return std::ranges::any_of(
                deal->change, [&](const auto& part) { return part.second < 0 && !given.contains(part.first); });
        });
    }
}

// How often to make each deal so that nothing gets less and the sum of all gains is largest; the shares add up to one.
// Simplex method: to do nothing at all is where it begins, and Bland's rule keeps it from running in circles.
class BestShares {
  public:
    explicit BestShares(const Deals& deals) : columns_(deals.size()) {
        std::map<std::string_view, size_t> rows;
        for (const Deal* deal : deals)
            for (const auto& [thing, amount] : deal->change) rows.try_emplace(thing, rows.size());
        const size_t width = columns_ + rows.size() + 2;  // one more for the sum of the shares, and the right side
        table_.assign(rows.size() + 2, std::vector<double>(width));
        for (size_t column = 0; column < columns_; column++) {
            for (const auto& [thing, amount] : deals[column]->change) {
                table_[rows[thing]][column] = -amount;
                table_.back()[column] -= amount;
            }
            table_[rows.size()][column] = 1;
        }
        table_[rows.size()].back() = 1;
        for (size_t row = 0; row <= rows.size(); row++) {
            table_[row][columns_ + row] = 1;
            basis_.push_back(columns_ + row);
        }
    }

    std::vector<double> Find() {
        while (const auto column = Entering()) {
            const auto row = Leaving(*column);
            if (!row) break;
            Pivot(*row, *column);
        }
        std::vector<double> shares(columns_);
        for (size_t row = 0; row < basis_.size(); row++)
            if (basis_[row] < columns_) shares[basis_[row]] = table_[row].back();
        return shares;
    }

  private:
    static constexpr double Tiny = 1e-9;

    std::optional<size_t> Entering() const {
        for (size_t column = 0; column + 1 < table_.back().size(); column++)
            if (table_.back()[column] < -Tiny) return column;
        return std::nullopt;
    }

    std::optional<size_t> Leaving(size_t column) const {
        std::optional<size_t> best;
        for (size_t row = 0; row < basis_.size(); row++) {
            if (table_[row][column] <= Tiny) continue;
            const double difference =
                best ? table_[row].back() / table_[row][column] - table_[*best].back() / table_[*best][column] : -1;
            if (difference < -Tiny || (difference < Tiny && basis_[row] < basis_[*best])) best = row;
        }
        return best;
    }

    void Pivot(size_t row, size_t column) {
        const double divisor = table_[row][column];
        for (double& value : table_[row]) value /= divisor;
        for (size_t other = 0; other < table_.size(); other++) {
            const double factor = table_[other][column];
            if (other == row || factor == 0) continue;
            for (size_t i = 0; i < table_[other].size(); i++) table_[other][i] -= factor * table_[row][i];
        }
        basis_[row] = column;
    }

    size_t columns_;
    std::vector<std::vector<double>> table_;  // a row for each thing, the sum of the shares, and what is to be largest
    std::vector<size_t> basis_;
};

// The smallest whole numbers in the proportions of the shares.
std::vector<int64_t> Whole(const std::vector<double>& shares) {
    constexpr double Largest = 100000, Near = 1e-4;
    double least = 1;
    for (const double share : shares)
        if (share > 1e-9) least = std::min(least, share);
    for (double times = 1;; times++) {
        std::vector<int64_t> counts;
        bool isWhole = true;
        for (const double share : shares) {
            const double count = share / least * times;
            counts.push_back(std::llround(count));
            isWhole &= std::abs(count - std::round(count)) < Near;
        }
        if (isWhole || times >= Largest) return counts;
    }
}

// A switch that has to be on for one deal and off for another.
std::optional<int32_t> FindClash(const DealRounds::Round& round) {
    std::map<int32_t, bool> needed;
    for (const auto& [deal, count] : round.deals) {
        for (const auto& [id, isOn] : deal->switches)
            if (needed.try_emplace(id, isOn).first->second != isOn) return id;
    }
    return std::nullopt;
}

std::optional<DealRounds::Round> FindAmong(Deals deals) {
    KeepThoseThatFeedEachOther(deals);
    if (deals.empty()) return std::nullopt;
    const std::vector<int64_t> counts = Whole(BestShares(deals).Find());
    DealRounds::Round round;
    for (size_t i = 0; i < deals.size(); i++) {
        if (counts[i] == 0) continue;
        round.deals.emplace_back(deals[i], counts[i]);
        for (const auto& [thing, amount] : deals[i]->change) round.gain[thing] += amount * counts[i];
    }
    std::erase_if(round.gain, [](const auto& part) { return part.second == 0; });
    if (round.gain.empty()) return std::nullopt;
    const auto clash = FindClash(round);
    if (!clash) return round;
    for (const bool isOn : {true, false}) {
        Deals possible = deals;
        std::erase_if(possible, [&](const Deal* deal) {
            const auto needed = deal->switches.find(*clash);
            return needed != deal->switches.end() && needed->second != isOn;
        });
        if (auto found = FindAmong(std::move(possible))) return found;
    }
    return std::nullopt;
}

}  // namespace

std::optional<DealRounds::Round> DealRounds::Find(const std::vector<Deal>& deals) {
    Deals all;
    for (const Deal& deal : deals) all.push_back(&deal);
    return FindAmong(std::move(all));
}
