import { bingoInfo, claimLines, drawNumber } from './board.js';

export default {
  getBingoInfo: ({ account }, params, game) => bingoInfo(account, game),

  checkBingo({ account }, params, game) {
    const drawn = drawNumber(account, game);
    return drawn;
  },

  getBingoReward({ account }, { rewardIndexList }, game) {
    claimLines(account, rewardIndexList, game);
    return {};
  },
};
