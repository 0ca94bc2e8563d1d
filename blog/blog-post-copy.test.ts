import { buildBlogPostCopy } from "./blog-post-copy";
import { fakePost } from "./fake-post";

const ivan = { id: "ivan", name: "Иван", avatarUrl: null };
const source = fakePost({ id: "bread", author: ivan, title: "Хлеб", text: " На закваске \n" });

test.each([
  [
    "a post",
    source,
    "https://portal.test/",
    "Иван\nХлеб\nНа закваске\n\nhttps://portal.test/blog?post=bread",
  ],
  ["no address of the site", source, " ", "Иван\nХлеб\nНа закваске"],
  ["photos alone", fakePost({ id: "a/b" }), "https://portal.test", "https://portal.test/blog?post=a%2Fb"],
  [
    "a repost without words",
    fakePost({ id: "again", repostOf: source }),
    "https://portal.test",
    "Иван\nХлеб\nНа закваске\n\nhttps://portal.test/blog?post=again",
  ],
  [
    "a repost with words",
    fakePost({ id: "again", text: "Попробуйте!", repostOf: source }),
    "https://portal.test",
    "Иван\nХлеб\nНа закваске\n\nрепост: Мария\nПопробуйте!\n\nhttps://portal.test/blog?post=again",
  ],
])("copies %s", (_name, post, origin, text) => {
  expect(buildBlogPostCopy(post, origin)).toBe(text);
});
