// What a browser does by itself with a phone's gestures, and what the game wants instead.

// `goBack` is called when the player wants to leave a page of the game, and `show` whenever the browser's window comes
// into view or goes out of it.
Module['serveGestures'] = (goBack, show) => {
  // A browser goes back to an earlier entry of the page's history, and counts only entries that were made while the
  // player touched the page. So each touch leaves a few: as many pages can be left one after the other before the next
  // touch.
  const mostSteps = 6;
  let steps = history.state?.steps ?? 0;
  history.replaceState({ steps }, '');
  window.addEventListener('touchend', () => {
    while (steps < mostSteps) history.pushState({ steps: ++steps }, '');
  });
  window.addEventListener('popstate', ({ state }) => {
    // A link to a table that was opened in this page has an entry of its own, which leads nowhere back.
    if (!state) return history.replaceState({ steps }, '');
    if (state.steps < steps) goBack();
    steps = state.steps;
  });
  document.addEventListener('visibilitychange', () => show(!document.hidden));
  // Two fingers turn and enlarge what the game shows, a long press holds a card, and a pull moves a list.
  for (const gesture of ['gesturestart', 'contextmenu', 'dragstart']) {
    document.addEventListener(gesture, (event) => event.preventDefault());
  }
};
