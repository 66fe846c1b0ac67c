import { useService } from '@core/services/use-service';
import { useEffect } from 'react';
import { DriverMessages } from './driver-messages';

/** Watches the chosen drivers for as long as the client is open, on every screen. */
export function DriverWatch() {
  const { watchTask } = useService(DriverMessages);

  useEffect(() => {
    watchTask.start();
    return () => watchTask.cancelAll();
  }, [watchTask]);

  return null;
}
