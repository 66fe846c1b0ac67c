import { useService } from '@core/services/use-service';
import { reaction } from 'mobx';
import { useCallback, type RefCallback } from 'react';
import { autoTranslate, type TranslateText } from './auto-translate';
import { GoogleTranslate } from './google-translate';
import { ProperNames } from './proper-names';

/**
 * A ref that shows its element's English in the user's language. The names that records have stay, and so does what is
 * inside `translate="no"`.
 */
export function useAutoTranslate({ disabled = false } = {}): RefCallback<Element> {
  const service = useService(GoogleTranslate);
  const names = useService(ProperNames);

  return useCallback(
    (element: Element | null) => {
      if (!element || disabled) return;

      // A name may be drawn in pieces, so that its number stays whole.
      const translate: TranslateText = async (text, line) =>
        names.cover(text) || names.cover(line) ? '' : service.translate(text);

      let stopTranslating: (() => void) | undefined;
      const stopFollowing = reaction(
        () => service.toLang,
        (language) => {
          stopTranslating?.();
          stopTranslating = language === 'en' ? undefined : autoTranslate(element, language, translate);
        },
        { fireImmediately: true },
      );

      return () => {
        stopFollowing();
        stopTranslating?.();
      };
    },
    [service, names, disabled],
  );
}
