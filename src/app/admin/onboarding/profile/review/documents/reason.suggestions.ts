import { type Signal, computed } from '@angular/core';

/** Suggests reasons that contain the typed text, until it equals one of them. */
export function reasonSuggestions(suggestions: readonly string[], reason: Signal<string>) {
  const typed = computed(() => reason().toLowerCase());
  const filteredSuggestions = computed(() => suggestions.filter((text) => text.toLowerCase().includes(typed())));
  const showSuggestions = computed(
    () => !!filteredSuggestions().length && !suggestions.some((text) => text.toLowerCase() === typed()),
  );
  return { filteredSuggestions, showSuggestions };
}
