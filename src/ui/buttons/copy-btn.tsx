import { useService } from '@core/services/use-service';
import { fromPromise } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { FlashMessages } from '@platform/flash/flash-messages';
import { Page } from '@platform/page/page';
import { observer } from 'mobx-react-lite';
import { Btn, type BtnProps } from './btn';

interface Props extends Omit<BtnProps, 'onClick'> {
  text: string;
  /** The notice after the text was copied. */
  successMessage?: string;
}

export const CopyBtn = observer(function CopyBtn({ text, successMessage = 'Copied', ...look }: Props) {
  const page = useService(Page);
  const flashMessages = useService(FlashMessages);

  const copyTask = useTask(function* () {
    try {
      yield* fromPromise(() => page.copy(text));
      flashMessages.success(successMessage);
    } catch {
      flashMessages.error('The browser did not allow copying.');
    }
  });

  return <Btn icon="copy" {...look} onClick={copyTask.start} />;
});
