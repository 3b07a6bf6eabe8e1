const round = (value) => Number(value.toFixed(2));

/** Adds to the numbers of a record; "percent" makes what it deals, heals or takes stronger, in whole points. */
function changeNumbers(record, { percent, ...sums }) {
  const changed = { ...record };
  if (percent) {
    for (const name of ['value', 'factor'])
      if (name in record) changed[name] = Math.round((record[name] * (100 + percent)) / 100);
  }
  for (const [name, sum] of Object.entries(sums)) changed[name] = round((record[name] ?? 0) + sum);
  return changed;
}

/**
 * What a talent makes of a skill's level. Its "changes" name numbers of the skill itself, or the key of an option and
 * numbers of that; "extra" is one more option.
 */
export function withTalent(level, { changes = {}, extra }) {
  const own = Object.fromEntries(Object.entries(changes).filter(([, change]) => typeof change === 'number'));
  const options = level.options.map((option) => changeNumbers(option, changes[option.key] ?? {}));
  return { ...changeNumbers(level, own), options: extra ? [...options, extra] : options };
}
