/** Makes a text safe for HTML that is written without React, such as a map's marker. */
export function escapeHtml(text: string): string {
  return text.replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`);
}
