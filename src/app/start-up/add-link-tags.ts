import type { Configuration } from '@platform/configuration/configuration';

/** Gives the page its icons, from the environment's asset host or else from beside the page. */
export function addLinkTags({ environment, assetHosts }: Configuration): void {
  const base = assetHosts?.[environment] ?? '';

  for (const attributes of [
    { rel: 'icon', href: `${base}images/favicon.ico`, type: 'image/x-icon' },
    { rel: 'apple-touch-icon', href: `${base}images/icons/icon-60@3x.png` },
  ]) {
    document.head.append(Object.assign(document.createElement('link'), attributes));
  }
}
