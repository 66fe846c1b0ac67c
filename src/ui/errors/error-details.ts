import { Service } from '@core/services/service';
import type { ReactNode } from 'react';

export interface RefusalText {
  title?: string;
  detail: string;
}

/** Shows what a refusal speaks of, such as the records that are in the way. The application knows them. */
export class ErrorDetails extends Service {
  /** Returns nothing if the refusal needs no details. */
  of(_error: RefusalText): ReactNode {
    return undefined;
  }
}
