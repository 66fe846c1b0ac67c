import { useService } from '@core/services/use-service';
import { GoogleTranslate } from '@platform/translation/google-translate';
import { useIsTranslated } from '@platform/translation/translated';
import { useCallback, useEffect, useEffectEvent } from 'react';
import type { Option } from './option';

/** Returns a function for searches. It finds the translated label of an option, because that is what users type. */
export function useOtherTitles(options: readonly Option<unknown>[]): (option: Option<unknown>) => string {
  const { learnTitles, otherTitle } = useService(GoogleTranslate);
  const isTranslated = useIsTranslated();

  // A long list draws and translates only the rows in view. So translate all labels here, before a search needs them.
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
