/** Leaves out of an export what has this class: the column of a header cell, a row, or an element in a cell. */
export const DO_NOT_EXPORT = 'do-not-export';
