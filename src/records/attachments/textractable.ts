import { record } from '@data/records/record';

/** A record whose photo or file can be read by text recognition. */
export class Textractable extends record('textractable', {}, { abstract: true }) {}
