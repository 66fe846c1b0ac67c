import { Service } from '@core/services/service';

/** Fetches and registers the record types that start-up leaves out. The application provides the real one. */
export class RecordTypeLoader extends Service {
  async loadAll(): Promise<void> {}
}
