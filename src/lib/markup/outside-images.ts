/** Marks an image that was not loaded. */
export const HIDDEN_IMAGE = 'data-hidden-image';

/** Origins whose images load, besides the page's own. */
export type ImageSources = readonly string[] | 'anywhere';

export interface ImageOptions {
  /**
   * The origins from which images may load. Without this, there are none. To load an image tells its host that somebody is
   * reading the text.
   */
  imagesFrom?: ImageSources;
}

export function hidesImages(sanitizedHtml: string): boolean {
  return sanitizedHtml.includes(` ${HIDDEN_IMAGE}=""`);
}
