import { useService } from '@core/services/use-service';
import { useEffect } from 'react';
import { DriverMessages } from './driver-messages';

/** Goes on watching the chosen drivers, whatever screen is open. */
export function DriverWatch() {
  const { watchTask } = useService(DriverMessages);

  useEffect(() => {
    watchTask.start();
    return () => watchTask.cancelAll();
  }, [watchTask]);

  return null;
}
