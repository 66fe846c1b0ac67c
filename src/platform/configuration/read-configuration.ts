import { isJsonObject } from '@lib/values/objects';
import type { Configuration, ConfigurationJson } from './configuration';

export const CONFIGURATION_META_NAME = 'client/config/environment';

/**
 * Reads the settings from the host page's meta element, where they are URL-encoded JSON. By default, the
 * server is on the page's own host.
 */
export function readConfiguration(page: Document): Configuration {
  const settings = parseMetaElement(page);

  return {
    environment: 'production',
    APP: { name: 'client', version: '2024.12.12+20c48c5a' },
    ...settings,
    host: (settings.host || page.location.origin).replace(/\/+$/, ''),
  };
}

function parseMetaElement(page: Document): ConfigurationJson {
  const content = page.querySelector(`meta[name="${CONFIGURATION_META_NAME}"]`)?.getAttribute('content');

  try {
    const settings: unknown = JSON.parse(decodeURIComponent(content ?? ''));
    if (!isJsonObject(settings)) throw new TypeError('The configuration is not an object');
    return settings;
  } catch (cause) {
    throw new Error(`Could not read config from meta tag with name "${CONFIGURATION_META_NAME}".`, { cause });
  }
}
