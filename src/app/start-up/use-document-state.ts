import { Router } from '@core/router/router';
import { useApp } from '@core/services/use-service';
import { compact } from '@lib/values/presence';
import { Theme } from '@session/layout/theme';
import { TitleBar } from '@session/layout/title-bar';
import { autorun, when } from 'mobx';
import { useLayoutEffect } from 'react';

export const PRODUCT_NAME = 'Ovan';

/** Updates what lies outside React's root: the tab's title, the theme of the page, and the splash screen of `index.html`. */
export function useDocumentState(): void {
  const app = useApp();

  useLayoutEffect(() => {
    const page = document.documentElement;

    const stops = [
      autorun(() => {
        const { trail, tabNotice } = app.use(TitleBar);
        const levels = trail.map((level) => level.label);
        document.title = compact([PRODUCT_NAME, ...levels, tabNotice])
          .toReversed()
          .join(' | ');
      }),

      autorun(() => {
        const { colors, isDarkMode } = app.use(Theme);

        page.dataset.theme = isDarkMode ? 'dark' : 'light';
        page.style.setProperty('--accent', colors.primaryColor);
        page.style.setProperty('--accent-hover', colors.accentColor);
        page.style.setProperty('--accent-ink', colors.primaryTextColor);
        page.style.setProperty('--on-accent', colors.labelTextColor);
      }),

      when(
        () => Boolean(app.use(Router).current),
        () => document.getElementById('splash')?.remove(),
      ),

      autorun(() => page.toggleAttribute('data-transitioning', Boolean(app.use(Router).pending))),
    ];

    return () => stops.forEach((stop) => stop());
  }, [app]);
}
