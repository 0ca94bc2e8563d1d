/*
 * Checks that a failed cover gives way to the note and that the failure doesn't stick to the next
 * address.
 */
import { fireEvent, render, screen } from "@testing-library/react-native";

import { MediaCover } from "./media-cover";

import { CachedImage } from "@/platform/image";

const picture = () => screen.UNSAFE_queryByType(CachedImage);

it("gives a note for a cover that can't be had, and the next piece its own cover again", () => {
  render(<MediaCover uri="https://covers.test/1.jpg" size={40} />);
  fireEvent(picture() ?? screen.root, "error");
  expect(picture()).toBeNull();
  // Rerendering keeps the component's state, so the remembered failure is still there when the new
  // address arrives.
  screen.rerender(<MediaCover uri="https://covers.test/2.jpg" size={40} />);
  expect(picture()?.props).toMatchObject({ uri: "https://covers.test/2.jpg" });
});
