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
  // A browser remembers that a script failed to load, and after a release the script may no longer exist. So only a reload can
  // help.
  const needsNewPage = error instanceof ScreenLoadError;

  // A screen on a wall has no user to press the button, so it tries again by itself.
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
