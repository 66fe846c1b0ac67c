import { useService } from '@core/services/use-service';
import { reaction } from 'mobx';
import { useCallback, type RefCallback } from 'react';
import { autoTranslate, type TranslateText } from './auto-translate';
import { GoogleTranslate } from './google-translate';
import { ProperNames } from './proper-names';

/**
 * Returns a ref that translates the texts of its element. The names of records stay unchanged, and so does
 * everything inside `translate="no"`.
 */
export function useAutoTranslate({ disabled = false } = {}): RefCallback<Element> {
  const service = useService(GoogleTranslate);
  const names = useService(ProperNames);

  return useCallback(
    (element: Element | null) => {
      if (!element || disabled) return;

      // React may draw a name in several pieces. So look at the whole line to find it.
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
