import { string } from '@core/store/fields';
import { record } from '@data/records/record';

export class MaterialTypeDescription extends record('material-type-description', { description: string }) {}
