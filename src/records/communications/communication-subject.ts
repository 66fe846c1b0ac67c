import { record } from '@data/records/record';

/** What a message can be about. */
export class CommunicationSubject extends record('communication-subject', {}, { abstract: true }) {}
