import { isOutage } from '@core/errors/server-error';
import { ScreenLoadError } from '@core/router/load-screen';
import { useService } from '@core/services/use-service';
import { sleep } from '@core/tasks/waits';
import type { FailureProps } from '@core/views/error-boundary';
import { useTask } from '@core/views/use-task';
import { Page } from '@platform/page/page';
import { FailureView } from '@ui/states/failure-view';
import { useEffect } from 'react';
import { QuietReload, TRY_AGAIN_MS } from './quiet-reload';

export function ScreenFailure({ error, retry }: FailureProps) {
  const page = useService(Page);
  const quietReload = useService(QuietReload);
  // A browser remembers that a script failed to load, and a newer version may have removed it.
  const needsNewPage = error instanceof ScreenLoadError;

  // Nobody presses the button of a screen on a wall.
  const comeBackTask = useTask({ policy: 'restartable' }, function* () {
    for (;;) {
      yield* sleep(TRY_AGAIN_MS);
      if (needsNewPage) yield* quietReload.try();
      else retry();
    }
  });
  useEffect(() => {
    if (needsNewPage || isOutage(error)) comeBackTask.start();
    return () => comeBackTask.cancelAll();
  }, [error, needsNewPage, comeBackTask]);

  return <FailureView error={error} retry={needsNewPage ? () => page.reload() : retry} />;
}
