import { useService } from '@core/services/use-service';
import { Clock } from '@platform/clock/clock';
import type { ReactNode } from 'react';

/** Shows its content until this time. Use it for a "New" badge. */
export function ExpiringLabel({ expiresAfter, children }: { expiresAfter: Date; children: ReactNode }) {
  return useService(Clock).now() < expiresAfter ? children : null;
}
