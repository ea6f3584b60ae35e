/*
 * Runs work on one pool of threads and brings the answers back. Enqueue puts a Request both in a
 * list and in a job for the pool, Perform sets its answer and marks it done, and Deliver takes due
 * requests off the list and calls their answers. Batches share the pool but go to the front of its
 * queue, and whoever finishes one works along. The list has no lock, so what touches it belongs on
 * the main thread.
 */
#include "engine/core/Background.h"

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <deque>
#include <exception>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"

namespace {

std::atomic<bool> hasWorkers = false;  // can still be asked when the pool is gone

thread_local bool isWorking = false;

// While this thread does a piece of work, which has random numbers of its own.
class WorkInHand {
  public:
    explicit WorkInHand(uint64_t randomNumber) : random_(randomNumber), before_(std::exchange(isWorking, true)) {}
    // Puts the old value back instead of false, since pieces nest: work that calls ForEach runs
    // further pieces on the same thread and is still working afterwards.
    ~WorkInHand() { isWorking = before_; }
    WorkInHand(const WorkInHand&) = delete;
    WorkInHand& operator=(const WorkInHand&) = delete;

  private:
    Random::WorkScope random_;
    bool before_;
};

std::atomic<uint64_t> countOfWork = 0;

// What a new piece of work rolls. How much is loaded, and when, must not change what the game itself rolls, so the main
// thread's pieces are counted by themselves.
uint32_t DrawRandomNumber() {
    // Work that asks for more work draws from its own numbers and leaves countOfWork alone, as the
    // order among threads varies.
    if (isWorking) return Random::Fresh().Next();
    const Random::WorkScope byItself(countOfWork++);
    return Random::Fresh().Next();
}

// Threads that take one job after another. They are started when they are first needed.
class Pool {
  public:
    ~Pool() { Stop(); }

    // Starts one thread fewer than there are cores, but at least one: 8 cores give 7 threads, and
    // 0, an unknown number, gives 1.
    int Size() {
        if (threads_.empty()) {
            const unsigned cores = std::thread::hardware_concurrency();
            for (unsigned i = 1; i < std::max(2u, cores); i++) threads_.emplace_back([this] { TakeJobs(); });
            hasWorkers = true;
        }
        return static_cast<int>(threads_.size());
    }

    void AddLast(std::function<void()> job) {
        {
            const std::lock_guard lock(mutex_);
            jobs_.push_back(std::move(job));
        }
        arrived_.notify_one();
    }

    // For what somebody waits for, or soon will.
    void AddFirst(const std::function<void()>& job, int count) {
        {
            const std::lock_guard lock(mutex_);
            jobs_.insert(jobs_.begin(), static_cast<size_t>(count), job);
        }
        count == 1 ? arrived_.notify_one() : arrived_.notify_all();
    }

    // Jobs that nobody has begun are dropped.
    void Stop() {
        hasWorkers = false;
        std::deque<std::function<void()>> dropped;  // outside the lock: what they hold may add jobs
        {
            const std::lock_guard lock(mutex_);
            // Set under the lock, or a thread that has just tested it could miss the notification
            // and sleep on while Stop joins it.
            isStopping_ = true;
            dropped.swap(jobs_);
        }
        arrived_.notify_all();
        for (std::thread& thread : threads_) thread.join();
        threads_.clear();
        isStopping_ = false;
    }

  private:
    void TakeJobs() {
        std::unique_lock lock(mutex_);
        for (;;) {
            arrived_.wait(lock, [this] { return isStopping_ || !jobs_.empty(); });
            if (isStopping_) return;
            auto job = std::move(jobs_.front());
            jobs_.pop_front();
            lock.unlock();
            job();
            // Freed while unlocked, because what the job held may add jobs as it goes, and that
            // takes the same mutex.
            job = nullptr;
            lock.lock();
        }
    }

    std::vector<std::thread> threads_;
    std::mutex mutex_;
    std::condition_variable arrived_;
    std::deque<std::function<void()>> jobs_;
    bool isStopping_ = false;
};

// Held by both the list and the pool's job. The worker writes the answer before isDone, and the
// main thread touches it only after seeing isDone.
struct Request {
    std::function<std::function<void()>()> work;
    std::function<void()> answer;  // until the work is done, the one for its failure
    Ref<Handled> owner;
    bool isOwned = false;
    int64_t frame = 0;
    uint32_t randomNumber = 0;
    std::atomic<bool> isDone = false;
};

std::vector<std::shared_ptr<Request>> requests;  // whose answers have not been taken, in their order
bool isScripted = false;
std::mutex doneMutex;
std::condition_variable done;
Pool pool;

void Perform(Request& request) {
    // What the work has captured is freed here, off the main thread; what the answer has captured never is.
    auto work = std::exchange(request.work, nullptr);
    const WorkInHand inHand(request.randomNumber);
    try {
        request.answer = work();
    } catch (const std::exception& exception) {
        Log::Error("[Background] A piece of work failed: {}", exception.what());
    } catch (...) {
        Log::Error("[Background] A piece of work failed with an unknown exception.");
    }
    work = nullptr;
    {
        // The lock keeps Deliver from testing isDone, missing the notification and then waiting
        // for good.
        const std::lock_guard lock(doneMutex);
        request.isDone = true;
    }
    done.notify_all();
}

}  // namespace

// Helpers that come too late find nothing left to do.
struct Background::Batch::State {
    std::function<void(int)> work;
    int count = 0;
    uint32_t randomNumber = 0;
    std::atomic<bool> hasBegun = false;
    std::atomic<int> next = 0;
    std::atomic<int> finished = 0;
    std::exception_ptr failure;
    std::mutex mutex;
    std::condition_variable allFinished;

    // Each helper claims the next index until none is left, so no piece runs twice. With 3 pieces
    // and two threads, one may do 0 and 2 and the other 1; both then draw an index past the end
    // and leave.
    void Help() {
        for (int i = next++; i < count; i = next++) {
            std::exception_ptr thrown;
            try {
                // The batch's number fills the upper half and the index the lower: 5 and 2 give
                // 0x500000002. A piece so gets the same number on whichever thread it runs.
                const WorkInHand piece(uint64_t{randomNumber} << 32 | static_cast<uint32_t>(i));
                work(i);
            } catch (...) {
                thrown = std::current_exception();
            }
            const std::lock_guard lock(mutex);
            if (thrown && !failure) failure = thrown;
            // A piece that threw counts too, or Finish would never return.
            if (++finished == count) allFinished.notify_all();
        }
    }
};

Background::Batch::Batch(int count, std::function<void(int)> work, Start start) {
    if (count <= 0) return;
    state_ = std::make_shared<State>();
    state_->work = std::move(work);
    state_->count = count;
    state_->randomNumber = DrawRandomNumber();
    if (start == Start::AtOnce) Begin();
}

void Background::Batch::Begin() const {
    // Only the first call adds helpers, and none does once Finish has marked the batch as begun.
    if (state_ == nullptr || state_->hasBegun.exchange(true)) return;
    pool.AddFirst([state = state_] { state->Help(); }, std::min(state_->count, pool.Size()));
}

bool Background::Batch::HasBegun() const {
    return state_ != nullptr && state_->hasBegun;
}

bool Background::Batch::IsDone() const {
    return state_ == nullptr || state_->finished == state_->count;
}

void Background::Batch::Finish() const {
    if (state_ == nullptr) return;
    state_->hasBegun = true;
    // Takes every piece that nobody has claimed, so the wait below is only for pieces already
    // running elsewhere. A worker can therefore finish a batch while the rest of the pool is busy.
    state_->Help();
    std::unique_lock lock(state_->mutex);
    state_->allFinished.wait(lock, [this] { return IsDone(); });
    if (state_->failure) std::rethrow_exception(state_->failure);
}

void Background::Enqueue(Handled* owner, bool owned, std::function<std::function<void()>()> work,
                         std::function<void()> onFailure) {
    auto request = std::make_shared<Request>();
    request->work = std::move(work);
    request->answer = std::move(onFailure);
    request->owner = owner;
    request->isOwned = owned;
    request->frame = Time::Frame();
    request->randomNumber = DrawRandomNumber();
    requests.push_back(request);
    pool.Size();
    pool.AddLast([request] { Perform(*request); });
}

void Background::ForEach(int count, const std::function<void(int)>& work) {
    // A reference is enough: Finish returns or throws only after the last piece, and a helper that
    // comes later finds no index and doesn't call the work.
    Batch(count, std::cref(work)).Finish();
}

void Background::Discard(std::shared_ptr<const void> large) {
    // The job is empty; the worker lets go of the capture when it drops the job. Without workers
    // the parameter lets go on this thread.
    if (hasWorkers) pool.AddLast([large = std::move(large)] {});
}

void Background::Deliver() {
    if (requests.empty()) return;
    const auto isDue = [](const std::shared_ptr<Request>& request) {
        // Scripted runs go by frame numbers, not by timing: a request of frame 10 is due in frame
        // 11, and is waited for if it isn't done.
        return isScripted ? request->frame < Time::Frame() : request->isDone.load();
    };
    const auto rest = std::stable_partition(requests.begin(), requests.end(), isDue);
    const std::vector<std::shared_ptr<Request>> due(requests.begin(), rest);
    // Taken off the list before any answer runs, since an answer may enqueue new work and so
    // change the list.
    requests.erase(requests.begin(), rest);
    for (const std::shared_ptr<Request>& request : due) {
        if (isScripted) {
            std::unique_lock lock(doneMutex);
            done.wait(lock, [&] { return request->isDone.load(); });
        }
        if (!request->isOwned || request->owner.Live() != nullptr) request->answer();
        request->answer = nullptr;
    }
}

bool Background::IsIdle() {
    return requests.empty();
}

void Background::SetScripted(bool scripted) {
    isScripted = scripted;
    countOfWork = 0;
}

void Background::Shutdown() {
    pool.Stop();
    requests.clear();
}
