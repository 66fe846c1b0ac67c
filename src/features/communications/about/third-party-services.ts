import type { Configuration } from '@platform/configuration/configuration';

interface ThirdPartyService {
  name: string;
  use: string;
  statusPage: string;
  isConfigured: (configuration: Configuration) => boolean;
}

export const THIRD_PARTY_SERVICES: readonly ThirdPartyService[] = [
  {
    name: 'Google Maps',
    use: 'Maps and driving directions',
    statusPage: 'https://status.cloud.google.com/maps-platform/',
    isConfigured: ({ maps }) => Boolean(maps?.googleKey),
  },
  {
    name: 'Google Translate',
    use: 'Texts in other languages',
    statusPage: 'https://status.cloud.google.com/',
    isConfigured: ({ googleTranslateKey }) => Boolean(googleTranslateKey),
  },
  {
    name: 'Rollbar',
    use: 'Error reports',
    statusPage: 'https://status.rollbar.com/',
    isConfigured: ({ rollbarAccessToken }) => Boolean(rollbarAccessToken),
  },
  {
    name: 'OpenWeather',
    use: 'Weather forecasts',
    statusPage: 'https://status.openweather.co.uk/',
    isConfigured: (configuration) => Boolean(configuration['open-weather-map']),
  },
];
