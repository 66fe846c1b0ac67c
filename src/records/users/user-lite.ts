import { string } from '@core/store/fields';
import { record } from '@data/records/record';

export class UserLite extends record('user-lite', { name: string }, { resource: 'user' }) {}
