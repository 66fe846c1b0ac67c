import { Service } from '@core/services/service';
import type { ReactNode } from 'react';

export interface RefusalText {
  title?: string;
  detail: string;
}

/** Shows the records that a server's refusal is about. Only the application knows how. */
export class ErrorDetails extends Service {
  /** Returns nothing if the refusal needs no details. */
  of(_error: RefusalText): ReactNode {
    return undefined;
  }
}
