import { containsText } from '@lib/text/search';
import type { Fleet } from '../fleet';

export const findDrivers = ({ drivers }: Fleet, text: string) =>
  (drivers.value ?? []).filter(({ name }) => !text || containsText(name, text));

export const findTrailers = ({ trailers }: Fleet, text: string) =>
  (trailers.value ?? []).filter(
    ({ number, parkingAddressFormatted }) =>
      !text || containsText(number, text) || containsText(parkingAddressFormatted, text),
  );

export const findReleases = ({ freeReleases }: Fleet, text: string) =>
  freeReleases.filter(({ releaseTokens }) => !text || releaseTokens.some((each) => containsText(each, text)));
