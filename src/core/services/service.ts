import { Owner } from './owner';

/** Lives as long as the application, which makes one instance on first use. */
export class Service extends Owner {}
