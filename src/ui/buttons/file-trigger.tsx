import { useService } from '@core/services/use-service';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { useCallback } from 'react';
import { FileTrigger as AriaFileTrigger, type FileTriggerProps } from 'react-aria-components';

/** Lets the user pick files with the button inside it. Meanwhile, the page is kept, although a phone's camera hides it. */
export function FileTrigger(props: FileTriggerProps) {
  const unsavedWork = useService(UnsavedWork);

  const followInput = useCallback(
    (input: HTMLInputElement) => {
      let isChoosing = false;
      input.addEventListener('click', () => (isChoosing = true));
      for (const end of ['change', 'cancel']) input.addEventListener(end, () => (isChoosing = false));

      return unsavedWork.add(() => isChoosing);
    },
    [unsavedWork],
  );

  return <AriaFileTrigger {...props} ref={followInput} />;
}
