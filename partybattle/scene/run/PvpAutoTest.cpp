/*
 * Keeps the seed, the random counter and the end of a battle that was fought ahead, and logs a
 * later moment whose hit points or turn differ from that end. Init runs before the fight and
 * EndSimu after it; Compare reads what both have stored, so it makes sense after them alone.
 */
#include <utility>

#include "engine/system/Files.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "masterdata/formats/CompositeFormat.h"
#include "partybattle/scene/PVPManager.h"

bool PVPManager::PvpAutoTest::IsOn() { return Configure::GetBool("PvpAutoTest"); }

void PVPManager::PvpAutoTest::Init(int64_t id, int seedNo, int randCounter) {
  history_id = id;
  startSeedNo = seedNo;
  startRandCounter = randCounter;
}

void PVPManager::PvpAutoTest::EndSimu(int p1Hp, int p2hp, int turnNo) {
  LastP1Hp = p1Hp;
  LastP2Hp = p2hp;
  LastTurnNo = turnNo;
}

void PVPManager::PvpAutoTest::WriteText(const std::string& message) {
  const auto file = engine::Files::PersistentFolder() / "pvplog.txt";
  try {
    // The old text is read whole and written back with one more line; where Read gives no value,
    // the log starts from an empty text.
    engine::Files::Replace(file, engine::Files::Read(file).value_or("") + message + '\n');
  } catch (const engine::Error&) {
    static bool isReported = false;  // the duels go on for hours
    // exchange hands back the old value, so the first failure is logged and the later ones pass in
    // silence.
    if (!std::exchange(isReported, true)) engine::Log::Exception("pvplog.txt");
  }
}

void PVPManager::PvpAutoTest::Compare(const std::string& moment, int p1Hp, int p2hp,
                                      int turnNo) const {
  if (p1Hp == LastP1Hp && p2hp == LastP2Hp && turnNo == LastTurnNo) return;
  const std::string line =
      "<color=red><b>Error PVP [" + moment + "]!" +
      Composed(" id:{0} seed:{1} cnt:{2} p1={3}:{4} p2={5}:{6} turn:{7}:{8}</b></color>",
               history_id, startSeedNo, startRandCounter, LastP1Hp, p1Hp, LastP2Hp, p2hp,
               LastTurnNo, turnNo);
  WriteText(line);
  engine::Log::Write(line);
}
