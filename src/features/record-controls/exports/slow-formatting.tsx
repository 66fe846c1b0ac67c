import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import type { useFormattingFilesRefresher } from './use-formatting-files-refresher';

interface Props {
  refresher: ReturnType<typeof useFormattingFilesRefresher>;
}

/** Shows if the server takes so long for the files that they are no longer reloaded. */
export const SlowFormatting = observer(function SlowFormatting({ refresher }: Props) {
  if (refresher.isFormattingCompletedForAllFiles || refresher.delayMilliSeconds !== undefined) return null;

  return (
    <AlertBox tone="yellow" actions={<Btn onClick={refresher.refreshTask.start}>Check again</Btn>}>
      The server is taking longer than usual to format these files.
    </AlertBox>
  );
});
