import { record } from '@data/records/record';

/** A record that can subscribe users to a plan, such as a subscription to the whole project. */
export class CreatedVia extends record('created-via', {}, { abstract: true }) {}
