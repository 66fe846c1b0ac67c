/** The client's settings from the environment. Without a `host` the client talks to the demo server, which serves it. */
export function givenSettings({ API_HOST = '', CLIENT_CONFIG }: NodeJS.ProcessEnv): { host: string } {
  try {
    return { host: API_HOST, ...JSON.parse(CLIENT_CONFIG || '{}') };
  } catch (failure) {
    throw new Error(`CLIENT_CONFIG is not valid JSON: ${String(failure)}`, { cause: failure });
  }
}
