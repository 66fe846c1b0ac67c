import { useService } from '@core/services/use-service';
import { GoogleTranslate } from '@platform/translation/google-translate';
import { useIsTranslated } from '@platform/translation/translated';
import { useCallback, useEffect, useEffectEvent } from 'react';
import type { Option } from './option';

/** Returns what else a reader may type to find an option: its label as it is translated for them. */
export function useOtherTitles(options: readonly Option<unknown>[]): (option: Option<unknown>) => string {
  const { learnTitles, otherTitle } = useService(GoogleTranslate);
  const isTranslated = useIsTranslated();

  // Most options of a long list are drawn, and so translated, only once they have been found.
  const learn = useEffectEvent(() =>
    learnTitles(options.filter(({ isName }) => !isName).map(({ label }) => label)),
  );
  useEffect(() => {
    if (isTranslated) learn();
  }, [isTranslated, options.length]);

  return useCallback(
    ({ label, isName }) => (isTranslated && !isName ? otherTitle(label) : ''),
    [isTranslated, otherTitle],
  );
}
