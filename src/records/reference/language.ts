import { string } from '@core/store/fields';
import { record } from '@data/records/record';

export class Language extends record('language', { name: string, code: string }) {}
