import { guildPeople } from '../guildPeople.js';

export default {
  getGuildPeopleForVillageMap: ({ character }, params, game) => ({
    guildPeople: guildPeople(character?.guild?.g_no, game),
  }),
};
