import { string } from '@core/store/fields';
import { record } from '@data/records/record';

/** A place where trucks start, load or unload: a job site, a material site or a parking site. */
export class Site extends record('site', { name: string }, { abstract: true, is: ['has-address'] }) {}
