import { Owner } from './owner';

/** The application makes one instance, at its first use, and keeps it until the application ends. */
export class Service extends Owner {}
