import { record } from '@data/records/record';

/** What an incident can be about. */
export class Subject extends record('subject', {}, { abstract: true }) {}
