import { Service } from '@core/services/service';

/** Loads the record types that are not part of the first download. The application provides the real version. */
export class RecordTypeLoader extends Service {
  async loadAll(): Promise<void> {}
}
