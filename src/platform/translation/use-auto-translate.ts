import { useService } from '@core/services/use-service';
import { reaction } from 'mobx';
import { useCallback, type RefCallback } from 'react';
import { autoTranslate } from './auto-translate';
import { GoogleTranslate } from './google-translate';

/** A ref that shows its element's English in the user's language. `translate="no"` exempts what is inside. */
export function useAutoTranslate({ disabled = false } = {}): RefCallback<Element> {
  const service = useService(GoogleTranslate);

  return useCallback(
    (element: Element | null) => {
      if (!element || disabled) return;

      let stopTranslating: (() => void) | undefined;
      const stopFollowing = reaction(
        () => service.toLang,
        (language) => {
          stopTranslating?.();
          stopTranslating =
            language === 'en' ? undefined : autoTranslate(element, (text) => service.translate(text));
        },
        { fireImmediately: true },
      );

      return () => {
        stopFollowing();
        stopTranslating?.();
      };
    },
    [service, disabled],
  );
}
