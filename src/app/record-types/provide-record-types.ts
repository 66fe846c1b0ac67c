import { ScreenLoadError } from '@core/router/load-screen';
import type { App } from '@core/services/app';
import { RecordTypeLoader } from '@data/store/record-type-loader';
import { Store } from '@data/store/store';
import { SESSION_RECORD_TYPES } from './session-record-types';

class ChunkedRecordTypes extends RecordTypeLoader {
  override async loadAll(): Promise<void> {
    const { ALL_RECORD_TYPES } = await import('./all-record-types').catch((cause: unknown) => {
      throw new ScreenLoadError(cause);
    });
    this.use(Store).catalog.register(ALL_RECORD_TYPES);
  }
}

/** Registers the record types that signing in needs. `RecordTypeLoader.loadAll` loads all others later. */
export function provideRecordTypes(app: App): void {
  app.provide(RecordTypeLoader, () => new ChunkedRecordTypes(app));
  app.use(Store).catalog.register(SESSION_RECORD_TYPES);
}
