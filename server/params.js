/** Neither a list nor an object, which a handler might meet where it expects a number or a text. */
export const isPlain = (value) => value === null || typeof value !== 'object';

/** A list or an object that holds only such values. */
export const isFlat = (value) => !isPlain(value) && Object.values(value).every(isPlain);
