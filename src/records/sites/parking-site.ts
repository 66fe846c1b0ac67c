import { string } from '@core/store/fields';
import { record } from '@data/records/record';
import { Site } from './site';

export class ParkingSite extends record('parking-site', { parkedType: string }, { extends: Site }) {}
