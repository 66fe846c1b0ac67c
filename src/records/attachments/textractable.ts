import { record } from '@data/records/record';

/** Something in which text can be recognised. */
export class Textractable extends record('textractable', {}, { abstract: true }) {}
